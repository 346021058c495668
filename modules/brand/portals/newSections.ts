/*
 * Builds the blocks, sections and zones that portals are made of, each with a fresh random id.
 * `firstZones` puts together a whole starting page from `newSection`, which in turn wraps one
 * block from `newBlock`. Nothing is stored here; the callers get plain objects.
 */
import type { PortalBlock, PortalSection, PortalZone } from '~/packages/core/portals/portal'
import type { Translate } from '~/packages/core/translations'
import { type BlockType, sectionTitles } from './blockNames'
import { blockKinds } from './builder/blockKinds'
import type { PortalType } from './portals'

/**
 * Raises the first letter only: `photo list` would become `Photo list`. An empty title stays
 * empty, as the pattern finds nothing in it.
 */
const titleOf = (type: BlockType) => sectionTitles[type][0]!.replace(/^./, (letter) => letter.toUpperCase())

export const newBlock = (type: BlockType, content: PortalBlock['content'] = {}): PortalBlock => ({
  id: crypto.randomUUID(),
  block_type: type,
  content,
  display_options: {},
})

/** A section with one block, whose heading says what it is until somebody writes another. */
export function newSection(type: BlockType, t: Translate, content: PortalBlock['content'] = {}): PortalSection {
  const { label } = blockKinds[type]
  // The given `content` is spread after this heading, so a heading in it wins, as the name of the
  // portal does in `welcome`. A hero starts empty because `PortalBand` then falls back to the name
  // it is given.
  const heading = type === 'hero' ? '' : t(label.key, label.english)
  return { id: crypto.randomUUID(), title: titleOf(type), blocks: [newBlock(type, { heading, ...content })] }
}

const newZone = (zone_type: string, sections: PortalSection[]): PortalZone => ({
  id: crypto.randomUUID(),
  zone_type,
  sections,
})

/** What a new portal begins with: one part for everybody, one for members and invited people. */
export function firstZones(type: PortalType, name: string, t: Translate): PortalZone[] {
  const make = (kind: BlockType) => newSection(kind, t)
  const welcome = newSection('rich_text', t, {
    heading: name,
    text: t('portals:first.welcome', 'Everything you need for your work with us is here.'),
  })
  // Each pair is ordered: sections for everybody first, those for members second. The line that
  // takes it apart relies on this order.
  const sections: Record<PortalType, [PortalSection[], PortalSection[]]> = {
    brand: [[make('hero'), make('brand_kit'), make('asset_grid')], []],
    member: [[welcome], [make('template_grid'), make('document_library')]],
    partner: [[make('hero')], [make('document_library'), make('product_showcase')]],
  }
  const [forAll, forMembers] = sections[type]
  return [newZone('public', forAll), newZone('members', forMembers)]
}
