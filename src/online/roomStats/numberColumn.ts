import * as v from 'valibot'

/** A numeric database column. Large numbers are sent as text; anything that is not a number counts as 0. */
export const numberColumn = v.pipe(
  v.unknown(),
  v.transform((value) => Number(value) || 0),
)
