import { PRODUCTS } from '../../shell/product/product'

/**
 * Returns the description of an achievement or deck that also exists in Velmora 304, with the name of Kestani 29
 * instead.
 */
export const toKestaniDescription = (description: string) =>
  description.replace(PRODUCTS.velmora304.name, PRODUCTS.kestani29.name)
