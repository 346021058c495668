import type { Component } from 'grapesjs'
import {
  AlignLeft,
  Box,
  Columns3,
  Film,
  Heading,
  Image,
  Link,
  List,
  type LucideIcon,
  MousePointerClick,
  PanelTop,
  Square,
  Table2,
  TextCursorInput,
} from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'

type Kind = { name: Text; icon: LucideIcon }

const kinds = {
  section: { name: text('builder:parts.section', 'Section'), icon: PanelTop },
  columns: { name: text('builder:parts.columns', 'Columns'), icon: Columns3 },
  heading: { name: text('builder:parts.heading', 'Heading'), icon: Heading },
  text: { name: text('builder:parts.text', 'Text'), icon: AlignLeft },
  picture: { name: text('builder:parts.picture', 'Image'), icon: Image },
  film: { name: text('builder:parts.film', 'Video'), icon: Film },
  link: { name: text('builder:parts.link', 'Link'), icon: Link },
  button: { name: text('builder:parts.button', 'Button'), icon: MousePointerClick },
  list: { name: text('builder:parts.list', 'List'), icon: List },
  table: { name: text('builder:parts.table', 'Table'), icon: Table2 },
  row: { name: text('builder:parts.row', 'Row'), icon: Square },
  cell: { name: text('builder:parts.cell', 'Cell'), icon: Square },
  field: { name: text('builder:parts.field', 'Field'), icon: TextCursorInput },
  form: { name: text('builder:parts.form', 'Form'), icon: TextCursorInput },
  page: { name: text('builder:parts.page', 'Page'), icon: Box },
  box: { name: text('builder:parts.box', 'Box'), icon: Box },
} satisfies Record<string, Kind>

export type PartKind = keyof typeof kinds

const ofTags: Record<string, PartKind | undefined> = {
  section: 'section',
  header: 'section',
  footer: 'section',
  main: 'section',
  img: 'picture',
  svg: 'picture',
  video: 'film',
  iframe: 'film',
  p: 'text',
  span: 'text',
  blockquote: 'text',
  ul: 'list',
  ol: 'list',
  table: 'table',
  tr: 'row',
  td: 'cell',
  th: 'cell',
  input: 'field',
  textarea: 'field',
  select: 'field',
  button: 'button',
  form: 'form',
}

/** What a person would call a part of a page. */
export function partKind(part: Component): PartKind {
  if (part.is('wrapper')) return 'page'
  const tag = String(part.get('tagName') ?? 'div').toLowerCase()
  const classes: string[] = part.getClasses()
  if (classes.some((name) => /(^|-)(button|btn|cta)$/.test(name))) return 'button'
  if (classes.some((name) => /(^|-)(columns|halves)$/.test(name))) return 'columns'
  if (classes.some((name) => name.endsWith('-film'))) return 'film'
  if (classes.includes('site-form')) return 'form'
  if (/^h[1-6]$/.test(tag)) return 'heading'
  if (tag === 'a') return 'link'
  return ofTags[tag] ?? (part.is('text') ? 'text' : 'box')
}

/** The name that somebody or a block gave to it, or that of its kind. */
export function partName(part: Component): string {
  const own: unknown = part.get('custom-name')
  if (typeof own === 'string' && own) return own
  const { name } = kinds[partKind(part)]
  return translations.t(name.key, name.english)
}

export const partIcon = (part: Component): LucideIcon => kinds[partKind(part)].icon
