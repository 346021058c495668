/*
 * Turns rows of the audit log into wording, icons, links and a list without double entries.
 * Wording is looked up from the specific to the general: the caller's own words, then the fixed
 * tables, then a label built from the ending of the action and the kind of record. Links work in a
 * similar way, with fixed addresses tried before the caller's addressOf. Both paths share
 * recordKinds, so a kind is renamed alike for its name and its address. The functions keep no
 * state between calls, and withoutEchoes relies on rows that come newest first.
 */
import { CircleDot, Download, Pencil, Share2, Stamp, Tag, Trash2, Upload, type LucideIcon } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'
import type { Database } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { Tone } from '~/shared/ui/tones'
import { acts, ownActs, platformActs } from './auditSentences'

/**
 * One row as the database function returns it, so a change to that function's generated type
 * reaches every function here that picks fields from it.
 */
export type AuditEvent = Database['public']['Functions']['get_unified_audit_log']['Returns'][number]

/**
 * Keys must be in the form that factOf produces, upper case with underscores, or no lookup finds
 * them. A key added here also wins over the label that auditWords would build from the ending of
 * the action.
 */
const eventLabels: Record<string, Text> = {
  ASSET_UPLOADED: text('audit:event.assetUploaded', 'Asset uploaded'),
  VERSION_CREATED: text('audit:event.versionCreated', 'New version created'),
  METADATA_UPDATED: text('audit:event.metadataUpdated', 'Metadata updated'),
  ASSET_DOWNLOADED: text('audit:event.assetDownloaded', 'Asset downloaded'),
  ASSET_DELETED: text('audit:event.assetDeleted', 'Asset deleted'),
  ASSET_VIEWED: text('audit:event.assetViewed', 'Asset viewed'),
  ASSET_MOVED: text('audit:event.assetMoved', 'Asset moved'),
  ASSET_TAGGED: text('audit:event.assetTagged', 'Tags updated'),
  ASSET_RESTORED: text('audit:event.assetRestored', 'Asset restored'),
  ASSET_UPDATED: text('audit:event.assetUpdated', 'Asset updated'),
  ASSET_DUPLICATED: text('audit:event.assetDuplicated', 'Asset duplicated'),
  SHARE_CREATED: text('audit:event.shareCreated', 'Share link created'),
  SHARE_REVOKED: text('audit:event.shareRevoked', 'Share revoked'),
  FOLDER_CREATED: text('audit:event.folderCreated', 'Folder created'),
  FOLDER_DELETED: text('audit:event.folderDeleted', 'Folder deleted'),
  FOLDER_RENAMED: text('audit:event.folderRenamed', 'Folder renamed'),
  FOLDER_MOVED: text('audit:event.folderMoved', 'Folder moved'),
  COLLECTION_CREATED: text('audit:event.collectionCreated', 'Collection created'),
  COLLECTION_UPDATED: text('audit:event.collectionUpdated', 'Collection updated'),
  COLLECTION_DELETED: text('audit:event.collectionDeleted', 'Collection deleted'),
  APPROVAL_REQUESTED: text('audit:event.approvalRequested', 'Approval requested'),
  APPROVAL_RESOLVED: text('audit:event.approvalResolved', 'Approval resolved'),
  INVITATION_SENT: text('audit:event.invitationSent', 'Invitation sent'),
  INVITATION_ACCEPTED: text('audit:event.invitationAccepted', 'Invitation accepted'),
  INVITATION_CANCELLED: text('audit:event.invitationCancelled', 'Invitation cancelled'),
  MEMBER_INVITED: text('audit:event.memberInvited', 'Member invited'),
  MEMBER_JOINED: text('audit:event.memberJoined', 'Member joined'),
  MEMBER_REMOVED: text('audit:event.memberRemoved', 'Member removed'),
  ROLE_CHANGED: text('audit:event.roleChanged', 'Role changed'),
  PAGE_CREATED: text('audit:event.pageCreated', 'Page created'),
  PAGE_UPDATED: text('audit:event.pageUpdated', 'Page updated'),
  PAGE_DELETED: text('audit:event.pageDeleted', 'Page deleted'),
  EMAIL_SENT: text('audit:event.emailSent', 'Email sent'),
}
/**
 * These keys are compared with the logged type exactly as written, without factOf, so they have to
 * match its lower case.
 */
const securityLabels: Record<string, Text> = {
  sso_config_created: text('audit:security.ssoCreated', 'SSO configuration created'),
  sso_config_updated: text('audit:security.ssoUpdated', 'SSO configuration updated'),
  sso_config_deleted: text('audit:security.ssoDeleted', 'SSO configuration deleted'),
  sso_login_success: text('audit:security.ssoLogin', 'SSO login successful'),
  sso_login_failed: text('audit:security.ssoFailed', 'SSO login failed'),
  secret_created: text('audit:security.secretCreated', 'Secret created'),
  secret_accessed: text('audit:security.secretAccessed', 'Secret accessed'),
  secret_rotated: text('audit:security.secretRotated', 'Secret rotated'),
  secret_deleted: text('audit:security.secretDeleted', 'Secret deleted'),
  domain_added: text('audit:security.domainAdded', 'Domain added'),
  domain_verified: text('audit:security.domainVerified', 'Domain verified'),
  domain_removed: text('audit:security.domainRemoved', 'Domain removed'),
}

/** The same fact is written as "FOLDER_CREATED" for automations and as "folder.created" by the library. */
const factOf = (type: string) => type.replaceAll('.', '_').toUpperCase()

/**
 * A type without a label stays readable: "report.viewed_twice" becomes "report viewed twice". Its
 * case is kept, and the result is not translated.
 */
const labelled = (label: Text | undefined, type: string, t: Translate) =>
  label ? t(label.key, label.english) : type.replace(/[_.]/g, ' ')

/**
 * Because the type passes through factOf, "folder.created" and "FOLDER_CREATED" find the same
 * label, while the fallback still shows the type as it was logged.
 */
export const auditEventLabel = (type: string, t: Translate): string => labelled(eventLabels[factOf(type)], type, t)
export const securityEventLabel = (type: string, t: Translate): string => labelled(securityLabels[type], type, t)

type Told = Pick<AuditEvent, 'event_type' | 'source' | 'details'> & {
  entity_type?: string | null
  entity_name?: string | null
}

/** What an action did, and to which kind of record: `share_link_created` are "created" and "share_link". */
function partsOf(action: string): { kind: string; act: (typeof acts)[string] } | undefined {
  // The first ending that fits wins. For "deal_stage_changed" that is "stage_changed", which
  // leaves the kind "deal". A plain "changed" listed earlier in acts would take the match and
  // leave "deal_stage" instead.
  for (const [end, act] of Object.entries(acts))
    if (action.endsWith(`_${end}`)) return { kind: action.slice(0, -end.length - 1), act }
  // Reached by names with a dot, such as "channel.archived", and by a bare "created", since an
  // underscore must stand before the ending.
  return undefined
}

/** What happened, in the words of the feature that wrote it down where it has some. `kindOf` names kinds of records. */
export function auditWords(
  { event_type, source, details }: Told,
  t: Translate,
  log: Record<string, Text>,
  kindOf: (type: string) => Text | undefined = () => undefined,
): string {
  // An entry in ownActs may hold a sentence and no label, as employee_created does. It then counts
  // as having no words here and goes on to the general rules below.
  const own = log[event_type] ?? ownActs[event_type]?.label
  if (!own) {
    // Comes before the event labels, so a line from the security source is worded from its own
    // table or by its plain type, and never from the kind of a record.
    if (source === 'security') return securityEventLabel(event_type, t)
    if (factOf(event_type) in eventLabels) return auditEventLabel(event_type, t)
    // For "asset_renamed" the kind is "asset", which recordKinds turns into "file" before kindOf
    // is asked. Without a known ending the kind is empty, and without a name for the kind the
    // built label is skipped, since it would have a gap.
    const { kind = '', act } = partsOf(event_type) ?? {}
    const known = kindOf(recordKinds[kind] ?? kind)
    if (act && known) return t(act.label.key, act.label.english, { kind: t(known.key, known.english) })
    // What nobody has words for is named as it was logged, and should not shout between sentences.
    return auditEventLabel(event_type, t).toLowerCase()
  }
  // The label may contain places for a person or a name. After a rename the new name is preferred
  // to the recorded one, and a missing person becomes "somebody" so that the sentence still reads.
  const said = jsonObject(details)
  return t(own.key, own.english, {
    person: jsonText(said.invited_email) || jsonText(said.email) || t('audit:somebody', 'somebody'),
    name: jsonText(said.new_name) || jsonText(said.entity_name) || '',
  })
}

/** The sentence about something that was done to a record by name; nothing where there is no good one. */
export function auditSentence({ event_type, entity_name }: Pick<Told, 'event_type' | 'entity_name'>): Text | undefined {
  const own = ownActs[event_type]?.sentence
  // A sentence without a place for the name, such as that of sign_in, works for a nameless line.
  // One that needs a name is passed over when there is none, and the next line then returns
  // nothing too.
  if (own && (entity_name || !own.english.includes('{{name}}'))) return own
  return entity_name ? partsOf(event_type)?.act.sentence : undefined
}

/** Who is no colleague, and yet has done it. */
export const outsideActor = ({ event_type }: Pick<AuditEvent, 'event_type'>, t: Translate): string | undefined =>
  event_type in platformActs ? t('audit:platformSupport', 'Support of the platform') : undefined

/** What belongs to Operations. */
export const operationsCategories = ['hr', 'recruitment', 'compliance', 'fixed_assets', 'equity', 'time', 'finance']

/** The parts of the product by which lines are sorted, as the backend names them. */
export const auditCategories: { value: string; label: Text }[] = [
  { value: 'crm', label: text('audit:category.crm', 'Customers') },
  { value: 'assets', label: text('audit:category.assets', 'Files and brand') },
  { value: 'data', label: text('audit:category.data', 'Imports and exports') },
  { value: 'team', label: text('audit:category.team', 'Team') },
  { value: 'projects', label: text('audit:category.projects', 'Projects') },
  { value: 'settings', label: text('audit:category.settings', 'Settings') },
  { value: 'marketing', label: text('audit:category.marketing', 'Marketing') },
  { value: 'sales', label: text('audit:category.sales', 'Sales') },
  { value: 'knowledge', label: text('audit:category.knowledge', 'Knowledge') },
  { value: 'hr', label: text('audit:category.hr', 'HR') },
  { value: 'recruitment', label: text('audit:category.recruitment', 'Recruitment') },
  { value: 'compliance', label: text('audit:category.compliance', 'Compliance') },
  { value: 'fixed_assets', label: text('audit:category.fixedAssets', 'Fixed assets') },
  { value: 'equity', label: text('audit:category.equity', 'Equity') },
  { value: 'time', label: text('audit:category.time', 'Time') },
  { value: 'finance', label: text('audit:category.finance', 'Finance') },
  { value: 'chat', label: text('audit:category.chat', 'Chat') },
  { value: 'security', label: text('audit:category.security', 'Security') },
  { value: 'system', label: text('audit:category.system', 'Other') },
]

/**
 * actionLooks is a Record over this type, so a new kind does not compile until it has an icon and
 * a tone.
 */
type ActionKind = 'upload' | 'download' | 'delete' | 'update' | 'share' | 'tag' | 'approve' | 'other'

/**
 * The order decides, as the first pattern that fits wins: "share_link_deleted" is a delete and not
 * a share. The $ binds only to "imported" and "exported", so "import_deleted" is a delete as well.
 * The patterns carry no g flag, which would make test() remember its position between calls.
 */
const actionWords: [RegExp, ActionKind][] = [
  [/upload|imported$/i, 'upload'],
  [/download|exported$/i, 'download'],
  [/delete|trash/i, 'delete'],
  [/update|rename|edit/i, 'update'],
  [/share/i, 'share'],
  [/tag/i, 'tag'],
  [/approv/i, 'approve'],
]
export const auditActionKind = (action: string): ActionKind =>
  actionWords.find(([words]) => words.test(action))?.[1] ?? 'other'

export const actionLooks: Record<ActionKind, { icon: LucideIcon; tone: Tone }> = {
  upload: { icon: Upload, tone: 'green' },
  download: { icon: Download, tone: 'blue' },
  delete: { icon: Trash2, tone: 'red' },
  update: { icon: Pencil, tone: 'neutral' },
  share: { icon: Share2, tone: 'blue' },
  tag: { icon: Tag, tone: 'neutral' },
  approve: { icon: Stamp, tone: 'green' },
  other: { icon: CircleDot, tone: 'neutral' },
}

/** Records that the search and the addresses know by another name. */
const recordKinds: Record<string, string> = {
  asset: 'file',
  email_campaign: 'campaign',
  knowledge_page: 'page',
  hub_task: 'task',
}

/** What stands on a page together with others, and is no record of the search. */
const places: Record<string, (id: string, type: string) => string> = {
  import: (id) => `/customers/companies?import=${id}`,
  collection: (id) => `/brand/dam/files/collections?collection=${id}`,
  brand_asset: (id, type) => `/brand/hub?class=${type}&asset=${id}`,
  // With a type the folder opens within that class, and without one in the general assets section.
  brand_folder: (id, type) => `/brand/hub?${type ? `class=${type}` : 'section=assets'}&folder=${id}`,
  brand_kit: (id) => `/brand/hub?kit=${id}`,
  // A portal whose details name no type is addressed as a brand portal.
  portal: (id, type) => `/brand/portals/${type || 'brand'}/${id}`,
  sales_portal: (id) => `/brand/portals/sales/${id}`,
  // Ignores the id, because members share one page.
  workspace_member: () => '/settings/team',
  pay_run: (id) => `/ops/payroll/${id}`,
  payroll_calculation: (id) => `/ops/payroll/${id}`,
  policy: (id) => `/hr/policies/${id}`,
  bank_account: (id) => `/finance/bank/${id}`,
  journal_entry: (id) => `/finance/ledger/${id}`,
  payment_run: (id) => `/finance/payment-runs/${id}`,
  credit_note: (id) => `/ops/finance/credit-notes/${id}`,
}

/**
 * event_type is optional. A caller that leaves it out skips the rules for members and for deleted
 * records, as it defaults to an empty string.
 */
type Linked = Pick<AuditEvent, 'details'> & { related_asset_id: string | null; event_type?: string }

/** Where the record is that a line is about; nothing where it has no page, or the line names none. */
export function auditEntityLink(
  entityType: string | null,
  entityId: string | null,
  { details, related_asset_id, event_type = '' }: Linked,
  addressOf: (kind: string, id: string) => string | undefined,
): string | undefined {
  // Runs before the check for deleted records. A line such as MEMBER_INVITED can lead to the team
  // page even when it names no record.
  if (!entityType || !entityId) return /member/i.test(event_type) ? '/settings/team' : undefined
  // Gone for good: what waits in a bin was "trashed".
  if (event_type === 'channel.deleted' || event_type.endsWith('_deleted')) return undefined
  const said = jsonObject(details)
  // The entity id is that of the version, while the page belongs to the file, so the file's id is
  // taken from the details or from the metadata inside them. Without it there is no link, and the
  // related records below are not tried.
  if (entityType === 'version') {
    const file = jsonText(said.asset_id) || jsonText(jsonObject(said.metadata).asset_id)
    return file ? addressOf('file', file) : undefined
  }
  // The link leads to what was shared and not to the share itself. A design comes first, then a
  // file, then a folder.
  if (entityType === 'share_link' || entityType === 'external_share') {
    const [file, folder] = [jsonText(said.asset_id), jsonText(said.folder_id)]
    const design = jsonText(said.design_id)
    if (design) return addressOf('design', design)
    return file ? addressOf('file', file) : folder ? addressOf('folder', folder) : undefined
  }
  // A fixed place wins over addressOf. The type in the details goes along because some addresses
  // need it, and portals may store it as portal_type.
  const place = places[entityType]?.(entityId, jsonText(said.type) || jsonText(said.portal_type))
  if (place) return place
  const own = addressOf(recordKinds[entityType] ?? entityType, entityId)
  if (own) return own
  // Used when the record itself has no address. The order is the priority: a line with both a
  // contact and a deal leads to the contact.
  const related = [
    ['file', related_asset_id],
    ['contact', jsonText(said.contact_id)],
    ['company', jsonText(said.company_id)],
    ['deal', jsonText(said.deal_id)],
  ] as const
  // Only the first entry with an id is tried, even if addressOf then finds no address for it. The
  // empty array lets the destructuring work when no entry has an id.
  const [kind, id] = related.find(([, one]) => one) ?? []
  return kind && id ? addressOf(kind, id) : undefined
}

/**
 * In milliseconds. Lines exactly this far apart already count as separate acts.
 */
const atOnce = 5000

/** One act may be written down twice, for people and for automations. The line that says more stays. The last come first. */
export function withoutEchoes(events: AuditEvent[]): AuditEvent[] {
  // kept and times run in parallel: the same index means the same line, so both must grow
  // together.
  const kept: AuditEvent[] = []
  const times: number[] = []
  for (const event of events) {
    const time = Date.parse(event.created_at)
    // Two lines from the same source are never echoes, however alike they are. A missing entity id
    // fits any other, since one of the two writers may not have recorded it.
    const isEcho = (other: AuditEvent) =>
      other.source !== event.source &&
      other.actor_id === event.actor_id &&
      factOf(other.event_type) === factOf(event.event_type) &&
      (!other.entity_id || !event.entity_id || other.entity_id === event.entity_id)
    let echo = kept.length - 1
    // Searches from the nearest kept line back to newer ones and stops once the gap is too wide.
    // With kept times 10000 and 7000, an event at 4000 is compared with the second (3000 apart)
    // but not with the first (6000 apart). Oldest-first input would make the gaps negative, so the
    // window would never end the search.
    while (echo >= 0 && times[echo]! - time < atOnce && !isEcho(kept[echo]!)) echo--
    // The loop ends without a match in two ways, by running out of lines or by leaving the window.
    // In both cases the event is new.
    if (echo < 0 || times[echo]! - time >= atOnce) {
      kept.push(event)
      times.push(time)
    } else if (!kept[echo]?.entity_id && event.entity_id) kept[echo] = event
  }
  return kept
}
