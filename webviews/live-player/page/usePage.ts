/*
 * Hands one page down the component tree; a component calls `usePage` in its setup, below the
 * provider.
 */
import { inject, provide, type InjectionKey } from 'vue'
import type { LivePlayerPage } from './createLivePlayerPage'

const PAGE: InjectionKey<LivePlayerPage> = Symbol('page')

export const providePage = (page: LivePlayerPage) => provide(PAGE, page)

export const usePage = () => inject(PAGE) as LivePlayerPage
