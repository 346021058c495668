type Found = { kind: string; name: string | null }

/** The best record of each kind first, so that every kind is a few keys away; then all others. */
export function bestFirst<Record extends Found>(found: Record[], text: string): Record[] {
  const isBest = (record: Record, index: number) => found.findIndex(({ kind }) => kind === record.kind) === index
  const isMeant = ({ name }: Record) => name?.toLowerCase() === text.trim().toLowerCase()
  const best = found.filter(isBest)
  return [
    ...best.filter(isMeant),
    ...best.filter((record) => !isMeant(record)),
    ...found.filter((record, index) => !isBest(record, index)),
  ]
}
