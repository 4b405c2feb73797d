import { PRODUCTS } from '../../shell/product/product'

/** Adapts the description of a shared achievement or deck to Kestani 29. */
export const describeIn29 = (description: string) =>
  description.replace(PRODUCTS.velmora304.name, PRODUCTS.kestani29.name)
