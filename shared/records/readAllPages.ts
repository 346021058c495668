type Page<Row> = { range: (first: number, last: number) => { throwOnError: () => PromiseLike<{ data: Row[] }> } }

const atOnce = 1000

/** All rows of a reading, which needs an order that tells any two of them apart. */
export async function readAllPages<Row>(find: () => Page<Row>): Promise<Row[]> {
  const all: Row[] = []
  for (;;) {
    // oxlint-disable-next-line no-await-in-loop -- each page begins where the last one ended
    const { data } = await find()
      .range(all.length, all.length + atOnce - 1)
      .throwOnError()
    all.push(...data)
    if (data.length < atOnce) return all
  }
}
