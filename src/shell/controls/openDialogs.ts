import { useSyncExternalStore } from 'react'

const openDialogs: HTMLDialogElement[] = []
const listeners = new Set<() => void>()

function notify(): void {
  for (const listener of listeners) listener()
}

/** Registers an open dialog. Returns a function that removes the dialog from the list. */
export function registerDialog(dialog: HTMLDialogElement): () => void {
  openDialogs.push(dialog)
  notify()
  return () => {
    openDialogs.splice(openDialogs.indexOf(dialog), 1)
    notify()
  }
}

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
  }
}

/**
 * Returns the topmost modal dialog. Elements outside a modal dialog cannot be clicked at any z-index, so content that
 * must stay usable is rendered into the dialog with a portal.
 */
export const useTopDialog = (): HTMLDialogElement | null =>
  useSyncExternalStore(subscribe, () => openDialogs.at(-1) ?? null)
