import { defineComponent, h, type Component } from 'vue'
import { useLoad } from '@/core/screen/load'
import LoadState from './LoadState.vue'

/** A part of a screen whose code comes when it is shown. If it cannot be had, that is told there and can be tried again. */
export const later = <C extends Component>(load: () => Promise<{ default: C }>) =>
  defineComponent({
    inheritAttrs: false,
    setup(_, { attrs, slots }) {
      const code = useLoad(load)
      const draw = ({ data }: { data: { default: C } }) => h(data.default as Component, attrs, slots)
      return () => h(LoadState as unknown as Component, { load: code }, { default: draw })
    },
  }) as unknown as C
