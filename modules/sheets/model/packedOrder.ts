/** Numbers of rows as text: thousands of them are one small value in what people write together. */
export function packOrder(ids: number[]): string {
  const bytes: number[] = []
  for (const id of ids) {
    let rest = id
    for (; rest > 127; rest = Math.floor(rest / 128)) bytes.push((rest % 128) + 128)
    bytes.push(rest)
  }
  let text = ''
  for (let at = 0; at < bytes.length; at += 8192) text += String.fromCharCode(...bytes.slice(at, at + 8192))
  return btoa(text)
}

export function unpackOrder(packed: string): number[] {
  const ids: number[] = []
  let [id, factor] = [0, 1]
  for (const sign of atob(packed)) {
    const byte = sign.charCodeAt(0)
    id += (byte % 128) * factor
    factor *= 128
    if (byte > 127) continue
    ids.push(id)
    id = 0
    factor = 1
  }
  return ids
}
