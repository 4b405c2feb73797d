import { PRODUCTS } from '../../shell/product/product'

/** Returns the description of an achievement or deck that both products share, with the name of Kestani 29 in it. */
export const describeIn29 = (description: string) =>
  description.replace(PRODUCTS.velmora304.name, PRODUCTS.kestani29.name)
