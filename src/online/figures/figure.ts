import * as v from 'valibot'

/** A figure as the backend writes it: large ones come as text. What is no number counts as 0. */
export const figure = v.pipe(
  v.unknown(),
  v.transform((value) => Number(value) || 0),
)
