/*
 * Translates between the stored rules of an element, which say `allow` or `deny` under keys such
 * as `image_crop`, and the record of flags and fields that the editor's panels work with. Reading
 * builds the record from the flags, the remaining fields, the limits of texts and the parsed
 * replacement source. Writing goes the other way, from only the fields that were changed. Both
 * directions use the table `flagsOf`, so a flag added there is read and stored alike. Only the
 * writer has effects, through the two callbacks it is given.
 */
import { isObject } from '~/packages/db/isObject'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { type PermissionMap } from './atomicPermission'
import type { ElementKind, Operation } from '~/packages/core/templates/rules/permissionCatalogue'
import {
  parseReplacementSource,
  type ReplacementMode,
  replacementFields,
  textsIn,
  toReplacementSource,
} from '~/packages/core/templates/rules/replacementSource'
import { textConstraintsToPermissions } from '~/packages/core/templates/rules/textRules'

type Fields = Record<string, unknown>

/**
 * `as const` keeps the values as literal names; as plain strings they would not fit the type
 * `Operation` in the table below.
 */
const common = { move: 'move', rotate: 'rotate', duplicate: 'duplicate', delete: 'delete' } as const
const drawn = { resize: 'resize', changeOpacity: 'styleOpacity', applyEffects: 'styleEffects' } as const

/** The flags of each kind, and the operations that all have to be allowed for one. */
const flagsOf: Partial<Record<ElementKind, Record<string, Operation | Operation[]>>> = {
  text: {
    ...common,
    changeContent: 'editContent',
    resizeTextBox: 'resize',
    changeColor: 'styleFill',
    highlightText: 'styleHighlight',
    editOpacity: 'styleOpacity',
    changeAlignment: 'styleAlignment',
    controlSpacing: 'styleSpacing',
    changeFontType: 'styleFontFamily',
    changeFontSize: 'styleFontSize',
    changeTextStyle: 'styleTextStyle',
  },
  image: {
    ...common,
    replaceImage: 'editContent',
    repositionInFrame: 'crop',
    resizeFrameBox: 'resize',
    changeStyle: ['styleEffects', 'styleStroke', 'styleCornerRadius'],
    addBorder: 'styleStroke',
    changeFilter: 'styleEffects',
    changeOpacity: 'styleOpacity',
  },
  shape: {
    ...common,
    ...drawn,
    changeFill: 'styleFill',
    changeStroke: 'styleStroke',
    changeCornerRadius: 'styleCornerRadius',
    replaceEnabled: 'editContent',
  },
  logo: { ...common, ...drawn, replaceImage: 'editContent' },
  icon: { ...common, ...drawn, replaceIcon: 'editContent', changeColor: 'styleFill' },
  video: { ...common, ...drawn, replaceVideo: 'editContent', changeCornerRadius: 'styleCornerRadius' },
  qrCode: { ...common, resize: 'resize', changeContent: 'editContent', changeColor: 'styleFill' },
  table: { ...common, resize: 'resize', changeContent: 'editContent', changeFill: 'styleFill' },
}

/** The flags of a kind: each is true unless the rules refuse what it stands for. */
export function permissionFlags(entry: PermissionMap, kind: ElementKind): Record<string, boolean> {
  // The key with the kind wins over the bare operation: `text_move: 'allow'` keeps moving open for
  // texts although `move` is `'deny'`. Where neither is set, nothing is refused.
  const isRefused = (operation: Operation) => (entry[`${kind}_${operation}`] ?? entry[operation]) === 'deny'
  // A flag with several operations is false as soon as one of them is denied, so denying only
  // `image_styleStroke` turns off both `changeStyle` and `addBorder`. A kind that is missing from
  // the table gets no flags.
  return Object.fromEntries(
    Object.entries(flagsOf[kind] ?? {}).map(([flag, operations]) => [flag, ![operations].flat().some(isRefused)]),
  )
}

/** What the records of texts say in words of their own, and what is no field of an element at all. */
const read = new Set('dictionary email date currencies numeric character_number swearing basic locked'.split(' '))
const isAtom = (key: string, kind: ElementKind) => key.startsWith(`${kind}_`)

/** The rules of an element as the panels of the editor read them; undefined where there are none. */
export function toElementKindPermissions(entry: PermissionMap | undefined, kind: ElementKind): Fields | undefined {
  if (!entry) return undefined
  const flags: Fields = permissionFlags(entry, kind)
  const config = replacementFields[kind]
  // Keys of this kind are already expressed as flags, and `source` is taken apart further down, so
  // neither is copied in its raw form.
  const isCopied = (key: string) => !read.has(key) && !isAtom(key, kind) && key !== 'source'
  const copied: Fields = Object.fromEntries(Object.entries(entry).filter(([key]) => isCopied(key)))
  if (kind === 'text') {
    const constraints = textConstraintsToPermissions(entry)
    // Assigned after the copy, so the parsed limits replace raw fields of the same name.
    Object.assign(copied, constraints)
    if (entry['colors-library'] ?? entry.colors) flags.changeColor ??= true
    if (entry['highlightcolors-library']) flags.highlightText ??= true
    if (constraints.contentType !== 'any-text') flags.changeContent ??= true
  }
  if (config && entry.source !== undefined) {
    const { mode, sources, folders, list } = parseReplacementSource(entry.source)
    // Looks first at the flag that the kind's configuration names, then at one built from the
    // kind, such as `replaceImage` for `image`. Without either, replacing counts as enabled.
    const isEnabled = flags[config.enabled] ?? flags[`replace${kind[0]?.toUpperCase()}${kind.slice(1)}`] ?? true
    const fields = {
      [config.mode]: mode,
      ...(config.sources && { [config.sources]: sources }),
      [config.folders]: folders,
      [config.list]: list,
    }
    // Some kinds keep these fields in an object of their own, others directly in the record. The
    // writer below makes the same distinction, so the two have to change together.
    if (config.isNested) copied.replacement = { ...fields, replaceEnabled: isEnabled }
    else Object.assign(copied, fields)
    flags[config.enabled] = isEnabled
  }
  // Flags come last and win over a copied field of the same name.
  const record = { ...copied, ...flags }
  // An empty record becomes `undefined`, the same answer as for an element without rules.
  return Object.keys(record).length > 0 ? record : undefined
}

const isMode = (value: unknown): value is ReplacementMode => ['any', 'specific', 'brand-assets'].includes(String(value))

type Write = {
  element: CanvasElement
  kind: ElementKind
  /** Fields of the record as the author has changed them. */
  changes: Fields
  /**
   * Receives only the keys that result from `changes`, not the complete rules of the element.
   */
  writeEntry: (patch: PermissionMap) => void
  updateElement: (id: string, patch: ElementPatch) => void
}

/** Stores what an author changes about an element as its rules, and takes older words for the same out of the element. */
export function writeElementKindPermissions({ element, kind, changes, writeEntry, updateElement }: Write): void {
  const config = replacementFields[kind]
  const replaced = config?.isNested ? changes.replacement : changes
  // A copy, because fields are deleted from it below and the caller's object must stay as it was.
  const rest = { ...changes }
  const entry: PermissionMap = {}
  if (config && isObject(replaced)) {
    const fields = [config.mode, config.sources, config.folders, config.list].flatMap((field) => field ?? [])
    // The source is rebuilt as a whole once one of its fields is present, so a caller has to pass
    // the others along: without sources and mode, it is stored as `any`.
    if (config.isNested || fields.some((field) => field in replaced)) {
      const told = config.sources ? replaced[config.sources] : undefined
      // A list of sources takes precedence over the single mode, and values that are no known mode
      // are dropped.
      const sources = Array.isArray(told) ? told.filter(isMode) : [replaced[config.mode] ?? 'any'].filter(isMode)
      const [folders, list] = [textsIn(replaced[config.folders]), textsIn(replaced[config.list])]
      entry.source = toReplacementSource({ sources, folders, list })
      // Now part of `entry.source`; left in `rest`, the loop below would store them a second time
      // under their own names.
      for (const field of [...fields, 'replacement']) delete rest[field]
    }
  }
  const atoms: string[] = []
  for (const [field, value] of Object.entries(rest)) {
    // Only a boolean that the table knows is turned into operations. Any other field, such as a
    // number or a list, is stored under its own name.
    const operations = typeof value === 'boolean' ? [flagsOf[kind]?.[field] ?? []].flat() : []
    if (operations.length === 0) entry[field] = value
    for (const operation of operations) {
      const atom = `${kind}_${operation}`
      // Flags may share an operation, and then the later field decides: `changeStyle: false`
      // followed by `addBorder: true` leaves `image_styleStroke` at `allow`, while the effects and
      // the corner radius are denied.
      entry[atom] = value ? 'allow' : 'deny'
      atoms.push(atom)
    }
  }
  if (Object.keys(entry).length > 0) writeEntry(entry)
  const own = element.metadata?.permissions
  // The element is touched only if its own metadata holds one of the keys just written; otherwise
  // no update is sent.
  if (!isObject(own) || !atoms.some((atom) => atom in own)) return
  // Takes out just those keys, so that the decision stands in one place. Other permissions and the
  // rest of the metadata are carried over.
  const permissions = Object.fromEntries(Object.entries(own).filter(([atom]) => !atoms.includes(atom)))
  updateElement(element.id, { metadata: { ...element.metadata, permissions } })
}
