import { type Text, text } from '~/packages/core/text'
import type { BrushOptions } from './brushSettings'
import { type TipShape, tipShapes } from './brushTip'

export const controlSources = ['off', 'pressure', 'direction', 'random'] as const
export type ControlSource = (typeof controlSources)[number]

/** What a part of the brush can follow. */
export const controlLabels: Record<ControlSource, Text> = {
  off: text('photos:control.off', 'Nothing'),
  pressure: text('photos:control.pressure', 'Pressure'),
  direction: text('photos:control.direction', 'Direction'),
  random: text('photos:control.random', 'Random'),
}

export const controlled = ['size', 'opacity', 'flow', 'angle', 'scatter'] as const
export type Controlled = (typeof controlled)[number]

/** All that is kept of a brush in the person's browser. Shares are in percent, sizes in pixels of the photo. */
export type BrushRecord = BrushOptions & {
  size: number
  hardness: number
  opacity: number
  flow: number
  spacing: number
  blendMode: string
  shape: TipShape
  angle: number
  roundness: number
  textureDepth: number
  /** How far presses may lie beside the line, in percent of the size. */
  scatter: number
  controls: Record<Controlled, ControlSource>
}

export const firstBrush: BrushRecord = {
  size: 60,
  hardness: 80,
  opacity: 100,
  flow: 100,
  spacing: 12,
  blendMode: 'normal',
  shape: 'round',
  angle: 0,
  roundness: 100,
  textureDepth: 60,
  scatter: 0,
  controls: { size: 'pressure', opacity: 'off', flow: 'off', angle: 'off', scatter: 'off' },
  texture: { enabled: false, pattern: 'paper', textureEachTip: false },
  protectTexture: false,
  noise: false,
  wetEdges: false,
  dualBrush: { enabled: false, size: 20, hardness: 60, angle: 0, roundness: 100, count: 2, scatter: 120 },
}

type Preset = { id: string; label: Text; size: number; hardness: number } & Partial<BrushRecord>

const off: Pick<BrushRecord, 'shape' | 'angle' | 'roundness' | 'noise' | 'wetEdges' | 'scatter'> = {
  shape: 'round',
  angle: 0,
  roundness: 100,
  noise: false,
  wetEdges: false,
  scatter: 0,
}
const { texture, textureDepth } = firstBrush
const plain = { ...off, texture, textureDepth, spacing: 12, flow: 100 }
const preset = (id: string, label: Text, size: number, hardness: number, more: Partial<BrushRecord> = {}): Preset => ({
  id,
  label,
  size,
  hardness,
  ...plain,
  ...more,
})

const grain = (pattern: string) => ({ enabled: true, pattern, textureEachTip: false })

export const brushPresets: Preset[] = [
  preset('fineSoft', text('photos:preset.fineSoft', 'Fine and soft'), 12, 0),
  preset('soft', text('photos:preset.soft', 'Soft'), 60, 0),
  preset('largeSoft', text('photos:preset.largeSoft', 'Large and soft'), 200, 0, { spacing: 8 }),
  preset('fineHard', text('photos:preset.fineHard', 'Fine and hard'), 6, 100),
  preset('hard', text('photos:preset.hard', 'Hard'), 30, 100),
  preset('largeHard', text('photos:preset.largeHard', 'Large and hard'), 120, 95),
  preset('airbrush', text('photos:preset.airbrush', 'Airbrush'), 160, 0, { flow: 12, spacing: 6 }),
  preset('chalk', text('photos:preset.chalk', 'Chalk'), 48, 90, {
    texture: grain('chalk'),
    textureDepth: 90,
    noise: true,
  }),
  preset('watercolor', text('photos:preset.watercolor', 'Watercolor'), 90, 55, {
    flow: 35,
    wetEdges: true,
    texture: grain('paper'),
  }),
  preset('marker', text('photos:preset.marker', 'Marker'), 36, 100, {
    shape: 'square',
    roundness: 45,
    angle: 30,
    spacing: 5,
  }),
  preset('calligraphy', text('photos:preset.calligraphy', 'Calligraphy'), 40, 100, {
    roundness: 15,
    angle: 45,
    spacing: 4,
  }),
  preset('spray', text('photos:preset.spray', 'Spray'), 24, 60, { scatter: 250, spacing: 18, noise: true, flow: 60 }),
]

const key = 'zorvex:photo-brush'

/** The brush as it was left. What is missing or broken in it is as at first. */
export function loadBrush(): BrushRecord {
  try {
    const stored = JSON.parse(localStorage.getItem(key) ?? '{}') as Partial<BrushRecord>
    const kept = Object.fromEntries(
      Object.entries(firstBrush).map(([name, first]) => {
        const value = stored[name as keyof BrushRecord]
        if (typeof value !== typeof first || value === null) return [name, first]
        return [name, typeof first === 'object' ? { ...first, ...(value as object) } : value]
      }),
    ) as BrushRecord
    return tipShapes.includes(kept.shape) ? kept : { ...kept, shape: 'round' }
  } catch {
    return firstBrush
  }
}

export function keepBrush(brush: BrushRecord): void {
  try {
    localStorage.setItem(key, JSON.stringify(brush))
  } catch {
    // A browser without room begins with the usual brush each time.
  }
}
