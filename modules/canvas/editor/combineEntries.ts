import { type LucideIcon, SquaresExclude, SquaresIntersect, SquaresSubtract, SquaresUnite } from 'lucide-react'
import type { BooleanOperation } from '~/modules/vectors/services/paths/combinePaths'
import { type Text, text } from '~/packages/core/text'

/** The ways to make one shape of several. */
export const combineEntries: { operation: BooleanOperation; icon: LucideIcon; label: Text }[] = [
  { operation: 'union', icon: SquaresUnite, label: text('editor:combine.unite', 'Unite') },
  { operation: 'subtract', icon: SquaresSubtract, label: text('editor:combine.subtract', 'Subtract') },
  { operation: 'intersect', icon: SquaresIntersect, label: text('editor:combine.intersect', 'Intersect') },
  { operation: 'exclude', icon: SquaresExclude, label: text('editor:combine.exclude', 'Exclude') },
]
