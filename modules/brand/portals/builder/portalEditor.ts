/*
 * Holds the state of one portal while it is edited: its values with undo and saving from the
 * shared record editor, the chosen block, and whether the page differs from what visitors see.
 * Every edit goes through `change` with a label and a new `zones` value. `save` compares the
 * content with what was stored last and sends only the difference, together with the time of the
 * row it is based on. The context hands the editor to the parts of the builder.
 */
import { createContext, useContext } from 'react'
import {
  referencesOf,
  type PortalBlock,
  type PortalReference,
  type PortalSection,
} from '~/packages/core/portals/portal'
import { text } from '~/packages/core/text'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { createObservable } from '~/shared/editor/observable'
import { changedValues, openRecordEditor } from '~/shared/editor/recordEditor'
import { blockTypeForSectionTitle } from '~/modules/brand/portals/blockNames'
import { newBlock } from '~/modules/brand/portals/newSections'
import type { OpenedPortal } from '~/modules/brand/portals/portals'
import { addPortalSection, changePortalBlock, movePortalSection, removePortalSection } from './zones'

type Columns =
  | 'name'
  | 'slug'
  | 'brand_kit_id'
  | 'logo_url'
  | 'logo_url_dark'
  | 'favicon_url'
  | 'audience_mode'
  | 'zones'

/** What can be changed of a portal. */
export type EditedPortal = Pick<OpenedPortal, Columns> & { settings: { [key: string]: Json | undefined } }

/** A section that was written without a block has the one that its title names. */
const withBlock = (section: PortalSection): PortalSection => {
  // A title that names no block leaves the section empty. The block becomes part of the starting
  // values, too, so opening a portal does not count as a change.
  const type = section.blocks.length === 0 ? blockTypeForSectionTitle(section.title) : null
  return type ? { ...section, blocks: [newBlock(type)] } : section
}

const editedOf = (portal: OpenedPortal): EditedPortal => {
  const { name, slug, brand_kit_id, logo_url, logo_url_dark, favicon_url, audience_mode, zones } = portal
  // Only the two fonts are edited here. Other settings, such as `has_unpublished_changes`, stay
  // out of what is compared and saved.
  const { headline_font, body_font } = jsonObject(portal.settings)
  return {
    name,
    slug,
    brand_kit_id,
    logo_url,
    logo_url_dark,
    favicon_url,
    audience_mode,
    settings: { headline_font: headline_font ?? null, body_font: body_font ?? null },
    zones: zones.map((zone) => ({ ...zone, sections: zone.sections.map(withBlock) })),
  }
}

/** One open portal: its page, undo, saving, and the chosen block. */
export function openPortalEditor(opened: OpenedPortal) {
  // Every save is measured against this. `updatedAt` goes along as `p_basis` and has to be
  // replaced by the time that the answer brings, or the next save would start from an old row.
  const basis = { stored: editedOf(opened), updatedAt: opened.updated_at }
  const selected = createObservable<string | undefined>(undefined)
  const isOutdated = createObservable(false)
  /** Whether something was stored since visitors were shown the page. */
  const isChanged = createObservable(jsonObject(opened.settings).has_unpublished_changes === true)
  const save = async () => {
    // Once outdated, nothing more is sent, so newer values of somebody else are not written over.
    if (isOutdated.get()) return false
    const now = content.get()
    // A name that was cleared counts as unchanged: with 'Partner' stored, typing only spaces sends
    // no name at all.
    const changes = changedValues(basis.stored, { ...now, name: now.name.trim() || basis.stored.name })
    // Nothing to store is a success, which lets publishing go on.
    if (!changes) return true
    const { zones, ...values } = changes
    const store = (p_values: typeof values) =>
      backendClient.rpc('save_portal', { p_id: opened.id, p_basis: basis.updatedAt, p_values, p_zones: zones })
    let { data, error } = await store(values)
    // Somebody was quicker with the address. All else is kept, and the former one stays.
    if (error?.hint === 'slug') {
      const { slug: _, ...others } = values
      ;({ data, error } = await store(others))
      change(text('portals:steps.address', 'Change address'), { slug: basis.stored.slug })
    }
    if (error) throw error
    // No error but no time either: the row was not stored, and the editor is marked as outdated.
    if (!data) {
      isOutdated.set(true)
      return false
    }
    basis.updatedAt = data
    basis.stored = now
    return true
  }
  // `save` uses `content` and `change`, which are declared just below. That works because it runs
  // only after they exist.
  const editor = openRecordEditor(basis.stored, save)
  const { content, persistence, change } = editor
  editor.onChange(() => isChanged.set(true))
  const zones = () => content.get().zones

  return {
    ...editor,
    id: opened.id,
    selected,
    isOutdated,
    isChanged,
    /** Publishing changes the stored row, too: the next save goes on from there. */
    goOnFrom(updatedAt: string) {
      basis.updatedAt = updatedAt
      // What was typed while publishing ran is not on the page of visitors yet, so the mark stays
      // if something is still unsaved.
      isChanged.set(persistence.state.get().isDirty)
    },
    addSection(zoneId: string, place: number, section: PortalSection) {
      change(text('portals:steps.add', 'Add section'), { zones: addPortalSection(zones(), zoneId, section, place) })
      // Chooses the new block at once; a section without blocks clears the choice.
      selected.set(section.blocks[0]?.id)
    },
    removeSection(id: string) {
      change(text('portals:steps.remove', 'Remove section'), { zones: removePortalSection(zones(), id) })
      selected.set(undefined)
    },
    // -1 moves towards the start and 1 towards the end, at the edge of a zone also into the
    // neighboring one.
    moveSection: (id: string, step: 1 | -1) =>
      change(text('portals:steps.move', 'Move section'), { zones: movePortalSection(zones(), id, step) }),
    changeBlock: (id: string, changed: PortalBlock['content']) =>
      change(text('portals:steps.change', 'Change section'), { zones: changePortalBlock(zones(), id, changed) }),
    chooseItems(block: PortalBlock, items: PortalReference[]) {
      // Taking the same things again leaves no step to undo. The order counts: the same items in
      // another order are a change.
      if (JSON.stringify(items) === JSON.stringify(referencesOf(block))) return
      change(text('portals:steps.choose', 'Choose content'), { zones: changePortalBlock(zones(), block.id, { items }) })
    },
  }
}

export type PortalEditor = ReturnType<typeof openPortalEditor>

export const PortalEditorContext = createContext<PortalEditor | undefined>(undefined)

export function usePortalEditor(): PortalEditor {
  const editor = useContext(PortalEditorContext)
  // Without a provider the context is undefined, and failing here is clearer than failing at the
  // first use.
  if (!editor) throw new Error('This part belongs into the portal builder')
  return editor
}
