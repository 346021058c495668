import type { Component, Editor } from 'grapesjs'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { Json } from '~/packages/db/database.types'
import { text, type Text } from '~/packages/core/text'
import { textPatterns } from '~/shared/merging/textPatterns'

export type PlaceholderOccurrence = { component: Component; pageId: string; pageName: string }

const marked = '[data-ph]'

/** All parts that are fields, on every page that the builder holds. */
export function collectPlaceholders(builder: Editor): PlaceholderOccurrence[] {
  const pages = builder.Pages?.getAll() ?? []
  if (pages.length === 0)
    return (builder.getWrapper()?.find(marked) ?? []).map((component) => ({ component, pageId: '', pageName: '' }))
  return pages.flatMap((page) =>
    (page.getMainComponent()?.find(marked) ?? []).map((component) => ({
      component,
      pageId: String(page.getId() ?? ''),
      pageName: page.getName() ?? '',
    })),
  )
}

export function findPlaceholderById(builder: Editor, id: string) {
  const found = collectPlaceholders(builder).find(({ component }) => component.getId() === id)
  if (!found) return null
  const page = builder.Pages?.getAll().find((one) => one.getId() === found.pageId) ?? null
  return { component: found.component, page }
}

const shortened = (words: string, most: number) => (words.length > most ? `${words.slice(0, most)}…` : words)

/** What people know a field by: its words, or the file of its picture. */
export function placeholderLabel(component: Component, maximum = 48): string {
  if (component.get('type') === 'image') {
    const address = String(component.getAttributes().src ?? component.get('src') ?? '')
    if (!address || address.startsWith('data:')) return ''
    const file = URL.parse(address)?.pathname.split('/').at(-1) ?? ''
    return file.length > 1 ? file : shortened(address, maximum)
  }
  const words = component.getEl()?.textContent ?? ''
  return shortened(words.trim().replace(/\s+/g, ' '), maximum)
}

export type PlaceholderCandidate = { tag: string; category: string; confidence: number; detectedValue: string }

const properNoun = /^\p{Lu}[\p{L}'’-]{1,30}(?: \p{Lu}[\p{L}.'’-]{0,30}){1,3}$/u

/** What a text seems to hold that differs from one page to the next. */
export function detectPlaceholderCandidate(text: string): PlaceholderCandidate | null {
  const words = text.trim()
  // Nobody has a name of that length.
  if (!words || words.length > 300 || /\{\{[^}]*\}\}/.test(words)) return null
  let best: PlaceholderCandidate | null = null
  for (const { regex, tagPrefix: tag, category, confidence } of textPatterns) {
    const [detectedValue] = regex.exec(words) ?? []
    if (detectedValue && (!best || confidence > best.confidence)) best = { tag, category, confidence, detectedValue }
  }
  const [name] = best ? [] : (properNoun.exec(words) ?? [])
  return best ?? (name ? { tag: 'name', category: 'proper_noun', confidence: 55, detectedValue: name } : null)
}

export type BrandField = {
  tag: string
  label: Text
  category: 'brand'
  type: 'text' | 'logo' | 'brand-color'
  source: 'free_input' | 'brand_asset'
  binding: string
  value: string
}

/** What the workspace says of itself, as fields that are ready to use. */
export function brandPlaceholderFields(workspace: { settings?: Json } | null | undefined): BrandField[] {
  const settings = jsonObject(workspace?.settings)
  const [branding, details] = [jsonObject(settings.branding), jsonObject(settings.company_details)]
  const field = (tag: string, label: Text, type: BrandField['type'], value: Json | undefined): BrandField => ({
    tag: `brand.${tag}`,
    label,
    category: 'brand',
    type,
    source: type === 'text' ? 'free_input' : 'brand_asset',
    binding: '',
    value: jsonText(value),
  })
  return [
    field('name', text('sites:brandFields.name', 'Brand Name'), 'text', branding.company_name),
    field('logo', text('sites:brandFields.logo', 'Logo'), 'logo', branding.logo_url),
    field('logo_dark', text('sites:brandFields.logo_dark', 'Logo (dark)'), 'logo', branding.logo_dark_url),
    field(
      'primary_color',
      text('sites:brandFields.primary_color', 'Primary Color'),
      'brand-color',
      branding.primary_color,
    ),
    field(
      'secondary_color',
      text('sites:brandFields.secondary_color', 'Secondary Color'),
      'brand-color',
      branding.secondary_color,
    ),
    field('website', text('sites:brandFields.website', 'Website'), 'text', details.website),
    field('email', text('sites:brandFields.email', 'Email'), 'text', details.email),
    field('phone', text('sites:brandFields.phone', 'Phone'), 'text', details.phone),
  ]
}

/** A name for a field that no other one has. */
export function newKey(tag: string, taken: string[]): string {
  let key = tag
  for (let number = 2; taken.includes(key); number += 1) key = `${tag}_${number}`
  return key
}
