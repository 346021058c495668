import { type ChartConfig, chartKinds } from '~/shared/drawing/elements/chart/chartConfig'
import type { TextArtLook } from './textArt'

/** What a picture was made from that can be made anew. */
export type MadeFrom = { kind: 'chart'; chart: ChartConfig } | { kind: 'textArt'; words: string; look: TextArtLook }

const isRows = (rows: unknown): rows is string[][] =>
  Array.isArray(rows) && rows.every((row) => Array.isArray(row) && row.every((cell) => typeof cell === 'string'))

/** As it was stored; nothing for what nobody could go on with. */
export function readMadeFrom(stored: string | null | undefined): MadeFrom | undefined {
  try {
    const made = JSON.parse(stored ?? '') as Partial<MadeFrom> | null
    if (made?.kind === 'textArt') return typeof made.words === 'string' ? (made as MadeFrom) : undefined
    if (made?.kind !== 'chart' || !isRows(made.chart?.rows) || !Array.isArray(made.chart.colors)) return undefined
    return chartKinds.includes(made.chart.kind) ? (made as MadeFrom) : undefined
  } catch {
    return undefined
  }
}
