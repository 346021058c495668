import { createContext, useContext } from 'react'
import {
  referencesOf,
  type PortalBlock,
  type PortalReference,
  type PortalSection,
} from '~/packages/core/portals/portal'
import { text, type Text } from '~/packages/core/text'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { createDocumentStore } from '~/shared/editor/documentStore'
import { createStepHistory } from '~/shared/editor/history/stepHistory'
import { createObservable } from '~/shared/editor/observable'
import { createPersistence } from '~/shared/editor/saving/persistence'
import { createSaveDocument } from '~/shared/editor/saving/saveDocument'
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
  const type = section.blocks.length === 0 ? blockTypeForSectionTitle(section.title) : null
  return type ? { ...section, blocks: [newBlock(type)] } : section
}

const editedOf = (portal: OpenedPortal): EditedPortal => {
  const { name, slug, brand_kit_id, logo_url, logo_url_dark, favicon_url, audience_mode, zones } = portal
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

function changesBetween(from: EditedPortal, to: EditedPortal): Partial<EditedPortal>[] {
  const changed = Object.entries(to).filter(([key, value]) => value !== from[key as keyof EditedPortal])
  return changed.length > 0 ? [Object.fromEntries(changed)] : []
}

/** One open portal: its page, undo, saving, and the chosen block. */
export function openPortalEditor(opened: OpenedPortal) {
  const basis = { stored: editedOf(opened), updatedAt: opened.updated_at }
  const documentStore = createDocumentStore<EditedPortal, Partial<EditedPortal>>(basis.stored, {
    reduce: (content, changes) => changes.reduce<EditedPortal>((all, change) => ({ ...all, ...change }), content),
  })
  const { content } = documentStore
  const history = createStepHistory(documentStore, { between: changesBetween })
  const persistence = createPersistence()
  const selected = createObservable<string | undefined>(undefined)
  const isOutdated = createObservable(false)
  /** Whether something was stored since visitors were shown the page. */
  const isChanged = createObservable(jsonObject(opened.settings).has_unpublished_changes === true)
  documentStore.onChange(() => {
    persistence.markDirty()
    isChanged.set(true)
  })

  const saveDocument = createSaveDocument({
    persistence,
    commitInteraction: () => undefined,
    performSave: async () => {
      if (isOutdated.get()) return false
      const now = content.get()
      const name = now.name.trim() || basis.stored.name
      const [changes] = changesBetween(basis.stored, { ...now, name })
      if (!changes) return true
      const { zones, ...values } = changes
      const save = (p_values: typeof values) =>
        backendClient.rpc('save_portal', { p_id: opened.id, p_basis: basis.updatedAt, p_values, p_zones: zones })
      let { data, error } = await save(values)
      // Somebody was quicker with the address. All else is kept, and the former one stays.
      if (error?.hint === 'slug') {
        const { slug: _, ...others } = values
        ;({ data, error } = await save(others))
        change(text('portals:steps.address', 'Change address'), { slug: basis.stored.slug })
      }
      if (error) throw error
      if (!data) {
        isOutdated.set(true)
        return false
      }
      basis.updatedAt = data
      basis.stored = now
      return true
    },
  })
  const change = (label: Text, values: Partial<EditedPortal>) =>
    void documentStore.applyChange({ label, actions: [values] }, 'person')
  const zones = () => content.get().zones

  return {
    id: opened.id,
    content,
    history,
    persistence,
    saveDocument,
    selected,
    isOutdated,
    isChanged,
    change,
    /** Publishing changes the stored row, too: the next save goes on from there. */
    goOnFrom(updatedAt: string) {
      basis.updatedAt = updatedAt
      isChanged.set(persistence.state.get().isDirty)
    },
    /** For a text field: all that is typed until it is left can be taken back in one step. */
    typing: { onFocus: history.suppressHistory, onBlur: history.resumeHistory },
    addSection(zoneId: string, place: number, section: PortalSection) {
      change(text('portals:steps.add', 'Add section'), { zones: addPortalSection(zones(), zoneId, section, place) })
      selected.set(section.blocks[0]?.id)
    },
    removeSection(id: string) {
      change(text('portals:steps.remove', 'Remove section'), { zones: removePortalSection(zones(), id) })
      selected.set(undefined)
    },
    moveSection: (id: string, step: 1 | -1) =>
      change(text('portals:steps.move', 'Move section'), { zones: movePortalSection(zones(), id, step) }),
    changeBlock: (id: string, changed: PortalBlock['content']) =>
      change(text('portals:steps.change', 'Change section'), { zones: changePortalBlock(zones(), id, changed) }),
    chooseItems(block: PortalBlock, items: PortalReference[]) {
      if (JSON.stringify(items) === JSON.stringify(referencesOf(block))) return
      change(text('portals:steps.choose', 'Choose content'), { zones: changePortalBlock(zones(), block.id, { items }) })
    },
  }
}

export type PortalEditor = ReturnType<typeof openPortalEditor>

export const PortalEditorContext = createContext<PortalEditor | undefined>(undefined)

export function usePortalEditor(): PortalEditor {
  const editor = useContext(PortalEditorContext)
  if (!editor) throw new Error('This part belongs into the portal builder')
  return editor
}
