/** A text that stands in a table, for a later `t(text.key, text.english)`. */
export type Text = { key: string; english: string }

export function text(key: string, english: string): Text {
  return { key, english }
}
