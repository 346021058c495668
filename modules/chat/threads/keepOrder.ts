/** The newest state of a list in the order in which it was first shown. What is new stands where it belongs. */
export function keepOrder<Item extends { thread_id: string }>(shown: string[], items: Item[]): Item[] {
  const known = new Map(items.map((item) => [item.thread_id, item]))
  const order = shown.filter((id) => known.has(id))
  const placed = new Set(order)
  const ids = [...known.keys()]
  for (const [index, id] of [...ids.entries()].reverse()) {
    if (placed.has(id)) continue
    const next = ids[index + 1]
    order.splice(next ? order.indexOf(next) : order.length, 0, id)
    placed.add(id)
  }
  return order.flatMap((id) => known.get(id) ?? [])
}
