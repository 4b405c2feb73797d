import { PRODUCTS } from '../../shell/product/product'

/** Both games share their achievements; each tells of its own matches. */
export const describeIn29 = (description: string) =>
  description.replace(PRODUCTS.velmora304.name, PRODUCTS.kestani29.name)
