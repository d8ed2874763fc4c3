import { defineComponent, h, shallowRef, type Component } from 'vue'
import { useLoad } from '@/core/screen/load'
import { beginAnew } from '@/core/screen/navigation'
import LoadState from './LoadState.vue'

/**
 * A part of a screen whose code comes when it is shown. If it cannot be had, that is told there and can be tried again.
 * A `ref` to it reaches the part itself once it is there.
 */
export const later = <C extends Component>(load: () => Promise<{ default: C }>) =>
  defineComponent({
    inheritAttrs: false,
    setup(_, { attrs, slots, expose }) {
      let again = false
      const code = useLoad(async () => {
        if (again) await beginAnew()
        again = true
        return load()
      })
      const part = shallowRef<object | null>(null)
      expose(
        new Proxy(
          {},
          {
            // Its own `$parent`, taken for this one's, would lead whoever goes up from here round in circles.
            has: (_target, name) => !String(name).startsWith('$') && name in (part.value ?? {}),
            get: (_target, name) => part.value && Reflect.get(part.value, name),
          },
        ),
      )
      const draw = ({ data }: { data: { default: C } }) => h(data.default as Component, { ...attrs, ref: part }, slots)
      return () => h(LoadState as unknown as Component, { load: code }, { default: draw })
    },
  }) as unknown as C
