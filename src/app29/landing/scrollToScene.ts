/*
 * Brings a landing scene into view by looking up its section under the prefix `k29-scene-`.
 */
import { scrollBelowHeader } from '../../site/landing/scrollBelowHeader'
import type { KESTANI_LANDING_TABS } from './kestaniLandingTabs'

/**
 * Derived from the tab list, so an id without a tab does not compile.
 */
export type KestaniSceneId = (typeof KESTANI_LANDING_TABS)[number]['id']

export const scrollToScene = (id: KestaniSceneId) => scrollBelowHeader(document.getElementById(`k29-scene-${id}`))
