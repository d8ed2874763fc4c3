import type { Component } from 'vue'

/** A screen with its address, as an area's routes.ts declares it. Nothing is inherited from a parent state. */
export interface State {
  name: string
  path: string
  alias?: string
  /** Parameters that the address may carry after "?", with their defaults. */
  query?: Record<string, string | null>
  title?: string
  /** Opens only for a loaded account. */
  authenticate?: boolean
  /** For the customers of a workshop: nothing that it sends carries a token, whoever is logged in on the device. */
  visitors?: boolean
  /** The key that a staff user's role must hold. */
  permission?: string
  /** Name of the state for those who lack the key; the dashboard unless given. */
  otherwise?: string
  /** Where the way back leads if the screen was opened by its address; the list of its area unless given. */
  above?: string
  /** "core" fills the window, without header and side navigation. */
  specialClass?: 'core'
  /** Only groups other states: its address opens nothing. */
  abstract?: boolean
  /** The screen, such as `() => import('./ServicesShow.vue')`, or null for a bare frame. */
  page?: (() => Promise<{ default: Component }>) | null
}

/** Where the way back from a screen leads if none came before it. */
export const aboveOf = ({ name, above = name.replace(/[^.]*$/, 'list') }: State) => above

declare module 'vue-router' {
  interface RouteMeta {
    state?: State
  }
}

export const states = Object.values(
  import.meta.glob<State[]>('../../pages/*/routes.ts', { eager: true, import: 'routes' }),
).flat()
