import { isObject } from '~/packages/db/isObject'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { PermissionMap } from './atomicPermission'
import type { DesignRules } from './designPermissions'

/** Rules of templates from the years when each was one drawing: yes or no by these keys. */
export const LEGACY_KEY_TO_ATOMIC_KEY: Record<string, string | undefined> = {
  move: 'move',
  resize: 'resize',
  rotate: 'rotate',
  duplicate: 'duplicate',
  delete: 'delete',
  remove: 'delete',
  edit: 'editContent',
  edit_text: 'text_editContent',
  replace_image: 'image_editContent',
  crop: 'image_crop',
  color: 'styleFill',
  fill: 'styleFill',
  stroke: 'styleStroke',
  border: 'styleStroke',
  opacity: 'styleOpacity',
  effects: 'styleEffects',
  corner_radius: 'styleCornerRadius',
  highlight: 'text_styleHighlight',
  alignment: 'text_styleAlignment',
  spacing: 'text_styleSpacing',
  font: 'text_styleFontFamily',
  font_size: 'text_styleFontSize',
  text_style: 'text_styleTextStyle',
  background: 'background_editContent',
}

/** They said how the old editor showed something, and allow nothing. */
export const KNOWN_INERT_BOOLEAN_KEYS = new Set(['visible', 'selected', 'expanded', 'inherit', 'email', 'any'])

/** These hold values of rules that are still written so, and no yes or no. */
const valueKeys = new Set(['source', 'dictionary', 'date', 'currencies', 'numeric', 'character_number', 'swearing'])

const told = new Set<string>()

/** Where two keys mean the same, a no wins. */
function note(atoms: PermissionMap, atom: string, isAllowed: boolean): void {
  atoms[atom] = atoms[atom] === 'deny' || !isAllowed ? 'deny' : 'allow'
}

/** All that such rules say, however deep they say it. */
export function legacyRestrictionsToAtoms(restrictions: unknown, atoms: PermissionMap = {}): PermissionMap {
  if (!isObject(restrictions)) return atoms
  for (const [key, value] of Object.entries(restrictions)) {
    const atom = LEGACY_KEY_TO_ATOMIC_KEY[key]
    if (typeof value !== 'boolean') {
      if (!valueKeys.has(key)) legacyRestrictionsToAtoms(value, atoms)
    } else if (atom) note(atoms, atom, value)
    else if (!KNOWN_INERT_BOOLEAN_KEYS.has(key) && !told.has(key)) {
      told.add(key)
      console.warn(
        `[fetchTemplateContent] unmapped legacy element restriction key "${key}" — permission silently dropped; add it to LEGACY_KEY_TO_ATOMIC_KEY or KNOWN_INERT_BOOLEAN_KEYS`,
      )
    }
  }
  return atoms
}

/** Adds what one row says about an element: yes and no under `basic`, all else as rules are written today. */
export function mergeLegacyRestrictions(atoms: PermissionMap, restrictions: unknown): void {
  if (!isObject(restrictions)) return
  const { basic, ...rest } = restrictions
  for (const [key, value] of Object.entries(isObject(basic) ? basic : {})) {
    const atom = LEGACY_KEY_TO_ATOMIC_KEY[key]
    if (atom && typeof value === 'boolean') note(atoms, atom, value)
  }
  Object.assign(atoms, rest)
}

export type LegacyElementPermissionRow = { page_number: number; element_id: string; restrictions: unknown }

type LegacyElement = CanvasElement & { legacy_svg_id?: string }
type LegacyPage = Omit<DesignPage, 'elements'> & { elements: LegacyElement[]; legacy_page_num?: number }

/** The rules of single elements as they are kept today. `names` leads from the ids of a drawing to those of its elements. */
export function buildTemplateElementPermissions(
  pages: LegacyPage[],
  rows: LegacyElementPermissionRow[],
  names: Record<string, string> = {},
  known: DesignRules['element_permissions'] = {},
): DesignRules['element_permissions'] {
  const built = new Map<string, PermissionMap>()
  const add = (id: string, { restrictions }: LegacyElementPermissionRow) => {
    const atoms = built.get(id) ?? {}
    mergeLegacyRestrictions(atoms, restrictions)
    built.set(id, atoms)
  }
  for (const [index, { elements, background, legacy_page_num }] of pages.entries()) {
    const own = (id: string) => elements.find((element) => element.id === id)
    for (const row of rows) {
      const { element_id: id, page_number: number } = row
      if (id === 'background') {
        if (number === legacy_page_num && background?.id && background.id !== 'background') add(background.id, row)
      } else if (number === index + 1) {
        const target = own(names[id] ?? '') ?? elements.find(({ legacy_svg_id }) => legacy_svg_id === id) ?? own(id)
        if (target) add(target.id, row)
      }
    }
  }
  const said = [...built].filter(([, atoms]) => Object.keys(atoms).length > 0)
  return { ...known, ...Object.fromEntries(said) }
}

const gateOf: Record<string, string | undefined> = {
  download: 'design_download',
  export: 'design_download',
  print: 'design_print',
  share: 'design_share',
  animate: 'design_animate',
  resize_canvas: 'design_resize',
  add_page: 'design_addPage',
  delete_page: 'design_deletePage',
}

/** What such a template allows with the whole design. What it does not name stays closed. */
export function legacyFlagsToGates(flags: Record<string, unknown>): {
  gates: Record<string, boolean>
  explicit: Set<string>
} {
  const gates: Record<string, boolean> = {}
  const named = [...Object.entries(flags), ...Object.entries(isObject(flags.basic) ? flags.basic : {})]
  for (const [key, value] of named) {
    const gate = gateOf[key]
    if (gate && typeof value === 'boolean') gates[gate] = value && gates[gate] !== false
  }
  const explicit = new Set(Object.keys(gates))
  for (const gate of Object.values(gateOf)) if (gate) gates[gate] ??= false
  return { gates, explicit }
}

/** The rules for a whole template, whichever way they are written. */
export function readTemplateRules(stored: PermissionMap): PermissionMap {
  const isLegacy = isObject(stored.basic) || Object.keys(gateOf).some((key) => typeof stored[key] === 'boolean')
  if (!isLegacy) return stored
  const { gates } = legacyFlagsToGates(stored)
  return Object.fromEntries(Object.entries(gates).map(([gate, isOpen]) => [gate, isOpen ? 'allow' : 'deny']))
}
