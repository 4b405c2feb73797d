import { createStore, useStore } from '../hooks/store'

const openDialogs = createStore<readonly HTMLDialogElement[]>([])

/** Registers an open dialog. Returns a function that removes the dialog from the list. */
export function registerDialog(dialog: HTMLDialogElement): () => void {
  openDialogs.write([...openDialogs.read(), dialog])
  return () => openDialogs.write(openDialogs.read().filter((other) => other !== dialog))
}

/**
 * Returns the topmost modal dialog. Elements outside a modal dialog cannot be clicked at any z-index, so content that
 * must stay usable is rendered into the dialog with a portal.
 */
export const useTopDialog = (): HTMLDialogElement | null => useStore(openDialogs).at(-1) ?? null
