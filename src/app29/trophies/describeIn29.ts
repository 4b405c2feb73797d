import { PRODUCTS } from '../../shell/product/product'

/** Both games share their achievements and decks; each tells of its own matches and felt. */
export const describeIn29 = (description: string) =>
  description.replace(PRODUCTS.velmora304.name, PRODUCTS.kestani29.name)
