import { type Text, text } from '~/packages/core/text'

/** "restricted" waits for somebody to agree. */
export type TriState = 'allowed' | 'restricted' | 'disabled'

type Flags = Partial<Record<string, boolean>>
export const usages = ['download', 'share', 'distribute', 'duplicate'] as const
export type Usage = (typeof usages)[number]

type Lists = { allowedExportFormats?: string[]; allowedAspectRatios?: string[]; allowedQualities?: string[] }
export type ListName = keyof Lists

export const clipGroups = ['audio', 'video', 'image', 'text', 'shape'] as const
export type ClipGroup = (typeof clipGroups)[number]
export type RestrictionGroup = ClipGroup | 'project'

/** What those may change who begin a film from a template. What is not named is allowed. */
export type VideoTemplateRestrictions = {
  defaults: { usage?: Partial<Record<Usage, TriState>> & Lists } & Partial<Record<RestrictionGroup, Flags>>
  /** They win over what holds for all clips of a kind. */
  clipOverrides: { clipId: string; overrides: Flags }[]
}

export const noRestrictions: VideoTemplateRestrictions = { defaults: {}, clipOverrides: [] }

const names = {
  transform: text('videos:restrictionLabels.transformMoveResize', 'Transform (move/resize)'),
  volume: text('videos:restrictionLabels.volumeControl', 'Volume control'),
  filters: text('videos:restrictionLabels.filters', 'Filters'),
  trim: text('videos:restrictionLabels.trim', 'Trim'),
  timing: text('videos:restrictionLabels.timelinePosition', 'Timeline position'),
  fadeInOut: text('videos:restrictionLabels.fadeInOut', 'Fade in/out'),
  playbackRate: text('videos:restrictionLabels.playbackSpeed', 'Playback speed'),
  effects: text('videos:restrictionLabels.effects', 'Effects'),
  animation: text('videos:restrictionLabels.animation', 'Animation'),
  content: text('videos:restrictionLabels.editContent', 'Edit content'),
  font: text('videos:restrictionLabels.fontSettings', 'Font settings'),
  color: text('videos:restrictionLabels.color', 'Color'),
  remove: text('videos:restrictionLabels.deleteElement', 'Delete element'),
  replaceMedia: text('videos:restrictionLabels.replaceMedia', 'Replace media'),
  addDeleteTrack: text('videos:restrictionLabels.addDeleteTrack', 'Add/delete track'),
  muteTrack: text('videos:restrictionLabels.muteTrack', 'Mute track'),
  backgroundColor: text('videos:restrictionLabels.changeBackgroundColor', 'Change background color'),
  hideTrack: text('videos:restrictionLabels.hideTrack', 'Hide track'),
  reorderTrack: text('videos:restrictionLabels.reorderTrack', 'Reorder track'),
  addClips: text('videos:restrictionLabels.addClips', 'Add new elements'),
  resolution: text('videos:restrictionLabels.resolutionFrameRate', 'Resolution & frame rate'),
}
export type RestrictedProperty = keyof typeof names

/** In the order in which they are offered. */
export const propertiesOf: Record<RestrictionGroup, RestrictedProperty[]> = {
  audio: ['volume', 'trim', 'timing', 'fadeInOut', 'playbackRate', 'remove', 'replaceMedia'],
  video: [
    'transform',
    'volume',
    'filters',
    'trim',
    'timing',
    'playbackRate',
    'effects',
    'animation',
    'remove',
    'replaceMedia',
  ],
  image: ['transform', 'filters', 'timing', 'effects', 'animation', 'remove', 'replaceMedia'],
  text: ['content', 'font', 'color', 'transform', 'timing', 'animation', 'remove'],
  shape: ['transform', 'color', 'timing', 'animation', 'remove'],
  project: ['addDeleteTrack', 'muteTrack', 'backgroundColor', 'hideTrack', 'reorderTrack', 'addClips', 'resolution'],
}

export const nameOfProperty = (group: RestrictionGroup, property: RestrictedProperty): Text =>
  group === 'shape' && property === 'color'
    ? text('videos:restrictionLabels.fillStroke', 'Fill & Stroke')
    : names[property]

/** A piece or a copy of a clip names the one whose rules it bears. */
type Clip = { id: string; type: string; ruledAs?: string }

export const overridesOf = (
  { clipOverrides }: VideoTemplateRestrictions,
  { id, ruledAs }: Omit<Clip, 'type'>,
): Flags => {
  const of = (clipId?: string) => clipOverrides.find((one) => one.clipId === clipId)?.overrides
  return { ...of(ruledAs), ...of(id) }
}

/** What a piece or a copy of a clip has to carry along. */
export const ruledLike = ({ id, ruledAs }: Omit<Clip, 'type'>): { ruledAs: string } => ({ ruledAs: ruledAs ?? id })

/** Whether somebody who uses the template may change this of a clip. */
export const effectivePermission = (
  restrictions: VideoTemplateRestrictions,
  clip: Clip,
  property: RestrictedProperty,
): boolean => {
  const group = clipGroups.find((one) => one === clip.type)
  return overridesOf(restrictions, clip)[property] ?? (group && restrictions.defaults[group]?.[property]) ?? true
}

const lists: ListName[] = ['allowedExportFormats', 'allowedAspectRatios', 'allowedQualities']

/** Everything at once. What single clips have of their own stays. */
export function setAllPermissions(
  { defaults, clipOverrides }: VideoTemplateRestrictions,
  allowed: boolean,
): VideoTemplateRestrictions {
  const groups = [...clipGroups, 'project' as const].flatMap((group) => {
    const flags = defaults[group]
    return flags ? [[group, Object.fromEntries(Object.keys(flags).map((name) => [name, allowed]))]] : []
  })
  const usage = Object.fromEntries(usages.map((name) => [name, allowed ? 'allowed' : 'disabled']))
  return { defaults: { ...defaults, ...Object.fromEntries(groups), usage }, clipOverrides }
}

/** The same record with every property named, so that all of them can be set at once. */
export function withAllNamed({ defaults, clipOverrides }: VideoTemplateRestrictions): VideoTemplateRestrictions {
  const groups = Object.entries(propertiesOf).map(([group, properties]) => [
    group,
    { ...Object.fromEntries(properties.map((name) => [name, true])), ...defaults[group as RestrictionGroup] },
  ])
  return { defaults: { ...defaults, ...Object.fromEntries(groups) }, clipOverrides }
}

/** All that an export can be chosen from. */
export const offered: Record<ListName, string[]> = {
  allowedExportFormats: ['mp4', 'webm', 'wav'],
  allowedAspectRatios: ['16:9', '9:16', '1:1', '4:5'],
  allowedQualities: ['small', 'good', 'best'],
}

/** An empty list, and one of everything, limit nothing. */
export function allowedOf(restrictions: VideoTemplateRestrictions | undefined, list: ListName): string[] {
  const allowed = restrictions?.defaults.usage?.[list] ?? []
  return allowed.length > 0 ? allowed : offered[list]
}

/** Whether a template limits anything at all. */
export function hasTemplateRestrictions(
  restrictions?: VideoTemplateRestrictions | null,
  overrides = restrictions?.clipOverrides ?? [],
): boolean {
  const groups = Object.values(restrictions?.defaults ?? {}).flatMap((group) => Object.values(group ?? {}))
  const isLimited = groups.some((value) => value === false || (typeof value === 'string' && value !== 'allowed'))
  return (
    isLimited ||
    lists.some((list) => allowedOf(restrictions ?? undefined, list).length < offered[list].length) ||
    overrides.some((one) => Object.values(one.overrides).includes(false))
  )
}

const said = { allowed: 'allow', restricted: 'restricted', disabled: 'deny' }

/** What they say of handing the film out, by the names that all projects have for it. The backend writes the same into the row. */
export function templateRulesOf(restrictions?: VideoTemplateRestrictions | null): Record<string, string> {
  const { usage = {} } = restrictions?.defaults ?? {}
  return Object.fromEntries(usages.map((name) => [`design_${name}`, said[usage[name] ?? 'allowed']]))
}
