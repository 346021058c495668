import type { LucideIcon } from 'lucide-react'
import { ExcludeIcon, IntersectIcon, SubtractIcon, UniteIcon } from './editorIcons'
import type { BooleanOperation } from '~/shared/drawing/vectors/paths/combinePaths'
import { type Text, text } from '~/packages/core/text'

/** The ways to make one shape of several. */
export const combineEntries: { operation: BooleanOperation; icon: LucideIcon; label: Text }[] = [
  { operation: 'union', icon: UniteIcon, label: text('editor:combine.unite', 'Unite') },
  { operation: 'subtract', icon: SubtractIcon, label: text('editor:combine.subtract', 'Subtract') },
  { operation: 'intersect', icon: IntersectIcon, label: text('editor:combine.intersect', 'Intersect') },
  { operation: 'exclude', icon: ExcludeIcon, label: text('editor:combine.exclude', 'Exclude') },
]
