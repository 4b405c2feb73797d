/*
 * Types the plain JavaScript locks; closing the returned server releases one.
 */
import type { Server } from 'node:net'

export function openFolderLock(folder: string): Promise<Server>
export function openLock(path: string, isFile: boolean): Promise<Server>
