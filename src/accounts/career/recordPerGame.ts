import type { ProductId } from '../../shell/product/product'

export const DEFAULT_GAME: ProductId = 'velmora304'

/** Creates one object for each game, so that the games have separate storage keys and events. */
export function recordPerGame<T>(create: (gameId: ProductId) => T): Readonly<Record<ProductId, T>> {
  return { velmora304: create('velmora304'), kestani29: create('kestani29') }
}
