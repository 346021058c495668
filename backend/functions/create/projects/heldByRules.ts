import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { DecidedRules } from '~/packages/core/templates/rules/decidingRule'
import { type Comparison, rulesOfDesign, type StoredDesign } from '~/packages/core/templates/rules/storedDesign'
import type { Withheld } from '~/packages/core/templates/rules/withheld'
import { brandOffers } from './brandOffers'
import { readContentFile } from './designFiles'
import { lookUpWords } from './lookUpWords'
import { kindIn, type Save } from './projectKinds'
import { contentInRow, findProject, type ProjectRow } from './projectRow'

const refusal = 'The template of this design does not allow this change'
/** Guests hold it, too, once a colleague has taken another template. */
const otherTemplate = 'The design has another template now, which one of its team has to save first'

/** Names what has to go back, so that the rest of the work can be saved. */
export const refusedBy = (withheld: Withheld[], status = 403): FunctionProblem =>
  new FunctionProblem(status, refusal, { withheld: withheld.slice(0, 5) })

/** How many of its earlier states are looked at before a design is told to be none of them. */
const mostVersions = 12

const templateOf = (content: unknown) => rulesOfDesign((content ?? {}) as StoredDesign).source_template_id ?? null

/** Whether a design has taken another template with all that this one refuses, or is as empty as before it had any. */
async function followsOther({ asCaller }: FunctionCall, next: StoredDesign): Promise<boolean> {
  const rules = rulesOfDesign(next)
  if (!rules.source_template_id) return (next.pages ?? []).every(({ elements = [] }) => elements.length === 0)
  const [template] = await asCaller((sql) =>
    sql.query<{ permissions: DecidedRules | null }>('select permissions from design_templates where id = $1', [
      rules.source_template_id,
    ]),
  )
  const wanted = Object.entries(template?.permissions ?? {}).filter(([, value]) => value === 'deny' || value === true)
  return !!template && wanted.every(([key, value]) => rules.template_permission?.[key] === value)
}

/** Whatever a project has been before it can be again. */
async function wasBefore(
  call: FunctionCall,
  project: ProjectRow,
  isAsBefore: (former: unknown) => boolean,
): Promise<boolean> {
  // Of what nobody has saved yet there is no version. Later anybody may write there.
  const first = project.content_storage_key ? undefined : contentInRow(project)
  if (first && isAsBefore(first)) return true
  const versions = await call.asService((sql) =>
    sql.query<{ key: string }>(
      `select content_storage_key as key from design_versions where design_id = $1 and content_storage_key is not null
       order by version_number = 0 desc, version_number desc limit $2`,
      [project.id, mostVersions],
    ),
  )
  for (const { key } of versions) {
    // oxlint-disable-next-line no-await-in-loop -- the newest ones are the likeliest
    const content = await readContentFile(call, project, key)
    if (content && isAsBefore(JSON.parse(content))) return true
  }
  return false
}

type Change = { project: ProjectRow; before: unknown; after: unknown; isGuest: boolean; more?: Comparison }

/**
 * What the template of a project does not allow of a change. Another template takes the place of the first one with its own
 * rules, which is nothing for guests.
 */
export async function heldBy(
  call: FunctionCall,
  { project, before, after, isGuest, more }: Change,
): Promise<Withheld[]> {
  const kind = kindIn(project.stored_in)
  const compareWith = (former: unknown, answers: Comparison) =>
    kind.held?.(project, former, after, { ...more, ...answers }) ?? []
  const { found: withheld, answers } = await lookUpWords(call, project.workspace_id, (each) =>
    compareWith(before, each),
  )
  const compare = (former: unknown) => compareWith(former, answers)
  if (withheld.length === 0) return []
  const isOther = templateOf(before) !== templateOf(after)
  if (isOther && isGuest) throw new FunctionProblem(403, otherTemplate)
  if (isOther && (await followsOther(call, after as StoredDesign))) return []
  const isAsBefore = kind.isAsBefore ?? ((former: unknown) => compare(former).length === 0)
  return (await wasBefore(call, project, (former) => isAsBefore(former, after))) ? [] : withheld
}

/**
 * Holds what is about to be saved to the template of its project, whoever sends it. Gives back what may be stored: which
 * template a design follows is read from its content.
 */
export async function holdToRules(call: FunctionCall, save: Save, isGuest: boolean): Promise<Save> {
  const { content_storage_key: key } = save
  const project = await call.asService((sql) => findProject(sql, save.id))
  const isRuled = project.book_type === 'restricted_design' || (!!project.restrictions && project.kind === 'website')
  if (!isRuled || save.isOfBrand) return save
  if (!key) return { ...save, source_template_id: undefined }
  const [stored, sent] = await Promise.all(
    [project.content_storage_key, key].map(async (name) => name && readContentFile(call, project, name)),
  )
  if (!sent) throw new FunctionProblem(400, 'The content was not saved')
  const [before, after]: unknown[] = [stored ? JSON.parse(stored) : contentInRow(project), JSON.parse(sent)]
  // With what a project begins is no change of it.
  if (!before) return save
  const isOfBrand = await brandOffers(call, project.workspace_id, stored || sent)
  const withheld = await heldBy(call, { project, before, after, isGuest, more: { isOfBrand } })
  if (withheld.length > 0) throw refusedBy(withheld)
  const isOther = templateOf(before) !== templateOf(after)
  return { ...save, source_template_id: isOther ? templateOf(after) : undefined }
}
