import * as v from 'valibot'

/** A list whose rows are each read by themselves: one that makes no sense is left out, and the others still show. */
export const readableRows = <T>(row: v.GenericSchema<unknown, T>) =>
  v.pipe(
    v.array(v.unknown()),
    v.transform((rows) =>
      rows.flatMap((each) => {
        const parsed = v.safeParse(row, each)
        return parsed.success ? [parsed.output] : []
      }),
    ),
  )
