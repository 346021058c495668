import { type Text, text } from '~/packages/core/text'
import { readableOn } from '~/packages/core/brand/brandTheme'

export type DiagramColorScheme = {
  id: string
  name: Text
  /** A few of its colours, by which it is chosen. */
  preview: string[]
  /** In the order in which the items take them. */
  colors: string[]
  /** Of arrows and lines. */
  connector: string
}

const scheme = (id: string, name: Text, colors: string[], connector: string): DiagramColorScheme => ({
  id,
  name,
  preview: colors.slice(0, 3),
  colors,
  connector,
})

export const colorSchemes: DiagramColorScheme[] = [
  scheme(
    'slate',
    text('editor:diagram.slate', 'Slate'),
    ['#1e293b', '#334155', '#475569', '#64748b', '#cbd5e1'],
    '#94a3b8',
  ),
  scheme(
    'harbour',
    text('editor:diagram.harbour', 'Harbour'),
    ['#1d4e89', '#2563eb', '#0e7490', '#0f766e', '#bfdbfe'],
    '#7aa2d6',
  ),
  scheme(
    'garden',
    text('editor:diagram.garden', 'Garden'),
    ['#14532d', '#15803d', '#4d7c0f', '#0f766e', '#d9f0c9'],
    '#86b88a',
  ),
  scheme(
    'clay',
    text('editor:diagram.clay', 'Clay'),
    ['#7c2d12', '#b9563a', '#a16207', '#6d2f1d', '#f3dfd6'],
    '#d0a08e',
  ),
  scheme(
    'berry',
    text('editor:diagram.berry', 'Berry'),
    ['#581c87', '#9d174d', '#be185d', '#6d28d9', '#f0d5ea'],
    '#c79ac0',
  ),
]

const fewest = 2
const most = 6

/** The colours of the brand, where it has enough to tell items apart. */
export function brandScheme(colors: string[] | undefined = []): DiagramColorScheme | undefined {
  const own = colors.slice(0, most)
  return own.length < fewest ? undefined : scheme('brand', text('editor:diagram.brand', 'Your brand'), own, '#94a3b8')
}

/** The last one is that of grounds, which stand behind and not for an item. */
export function fillOf({ colors }: DiagramColorScheme, item: number): string {
  const used = colors.length > 2 ? colors.slice(0, -1) : colors
  return used[item % used.length] ?? '#475569'
}

export const textColorOf = (colors: DiagramColorScheme, item: number): string => readableOn(fillOf(colors, item))
