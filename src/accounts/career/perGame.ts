import type { ProductId } from '../../shell/product/product'

export const DEFAULT_GAME: ProductId = 'velmora304'

/** One of a kind for each game: its records have their own storage keys and events. */
export function perGame<T>(create: (gameId: ProductId) => T): Readonly<Record<ProductId, T>> {
  return { velmora304: create('velmora304'), kestani29: create('kestani29') }
}
