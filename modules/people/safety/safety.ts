/*
 * Holds the rules and wordings that the safety screens share. Stored checklists and typed ones
 * both become sections with questions, answers to those questions carry their own points, and
 * resultOf adds the points up to a score and a verdict. The functions take what they need as
 * arguments and touch no server, so the same result can be worked out without reception.
 */
import { text, type Text } from '~/packages/core/text'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

export const safetyAddress = '/ops/safety'
export const ownSafetyAddress = '/ops/member/plotvex'

export type Question = { id: string; text: string }
export type Section = { title: string; questions: Question[] }
export type Answer = {
  question_id: string
  /** As it was asked: checklists change. */
  question?: string
  value: 'yes' | 'no' | 'na'
  note?: string
  /** Its path. */
  photo?: string
  /**
   * Kept with the answer, so a total can be summed without looking at the value again.
   */
  score_awarded: number
  max_score: number
}

/**
 * Anything that is not a list counts as an empty one, so a missing or misshapen checklist gives no
 * sections instead of an error.
 */
const listOf = (value: Json | undefined): Json[] => (Array.isArray(value) ? value : [])

/** The paths of stored photos. */
export const readPhotos = (stored: Json | undefined): string[] => listOf(stored).map(jsonText).filter(Boolean)

/** The sections of a stored checklist; what is none is left out. */
export const readSections = (stored: Json | undefined): Section[] =>
  listOf(stored).map((one) => {
    const { title, questions } = jsonObject(one)
    return {
      title: jsonText(title),
      questions: listOf(questions).map((question, index) => {
        const { id, text: words } = jsonObject(question)
        return { id: jsonText(id) || String(index), text: jsonText(words) }
      }),
    }
  })

/**
 * A checklist as people type it: a question a line, and a heading after "##". Questions that stood in the former one keep
 * their ids, by which inspections under way know them.
 */
export function parseChecklist(typed: string, former: Section[] = []): Section[] {
  const sections: Section[] = []
  // Finds the old id by the exact wording. A question that is reworded therefore counts as a new
  // one.
  const known = new Map(former.flatMap(({ questions }) => questions.map(({ id, text }) => [text, id])))
  for (const line of typed
    .split('\n')
    .map((one) => one.trim())
    .filter(Boolean)) {
    // One or more "#" make a heading, not just two.
    if (line.startsWith('#')) sections.push({ title: line.replace(/^#+\s*/, ''), questions: [] })
    else {
      // Questions typed before any heading go into a section without a title.
      if (sections.length === 0) sections.push({ title: '', questions: [] })
      const section = sections.at(-1)!
      // A list marker goes only if a space follows, so "-5 degrees reached?" keeps its minus.
      const words = line.replace(/^[-*]\s+/, '')
      section.questions.push({ id: known.get(words) ?? crypto.randomUUID(), text: words })
      // Each old id is given out once. If "Closed?" now stands there twice, the first line keeps
      // the id and the second gets a new one.
      known.delete(words)
    }
  }
  return sections.filter(({ questions }) => questions.length > 0)
}

/**
 * The way back from parseChecklist, for editing. Ids are not written out, so the sections must be
 * passed as the former ones when the text is read again.
 */
export const writeChecklist = (sections: Section[]): string =>
  sections
    .map(({ title, questions }) =>
      [...(title ? [`## ${title}`] : []), ...questions.map(({ text: words }) => words)].join('\n'),
    )
    .join('\n\n')

export const answerOf = (question_id: string, value: Answer['value']): Answer => ({
  question_id,
  value,
  // What does not apply counts neither way.
  score_awarded: value === 'yes' ? 1 : 0,
  max_score: value === 'na' ? 0 : 1,
})

type Scoring = { scoring_enabled: boolean; pass_threshold: number } | null

/** What an inspection comes to. Without a mark of its own a checklist is passed with 80 %. */
export function resultOf(answers: Pick<Answer, 'score_awarded' | 'max_score'>[], template: Scoring) {
  // Points that are missing count as 0, so one incomplete answer does not turn the sum into NaN.
  const sum = (name: 'score_awarded' | 'max_score') => answers.reduce((total, one) => total + (one[name] ?? 0), 0)
  const max = sum('max_score')
  // Seven points of nine give 78. Without any point to gain there is no score, which also avoids
  // dividing by zero.
  const score = max > 0 ? Math.round((sum('score_awarded') / max) * 100) : null
  // Null means there is no verdict, because scoring is off or there is no template. A mark of 0
  // falls back to 80, and a missing score counts as 0 and so does not pass.
  const passed = template?.scoring_enabled ? (score ?? 0) >= (template.pass_threshold || 80) : null
  return { score, max_score: max || null, passed }
}

/** A plain day begins at midnight UTC: what is due today is late already. */
export const isLate = ({ status, due_date }: { status: string; due_date: string | null }, now: Date): boolean =>
  status === 'open' && due_date !== null && Date.parse(due_date) < now.getTime()

type Location = {
  entity_id: string | null
  location_type: string | null
  country_code: string | null
  address: Json
}
/**
 * From the kinds of a place of work to those of a site, which are the keys of siteTypes. Several
 * differ: a kitchen becomes a factory, and a virtual place becomes "other".
 */
const siteTypeOf: Record<string, string> = {
  office: 'office',
  warehouse: 'warehouse',
  retail: 'retail',
  kitchen: 'factory',
  site: 'construction',
  virtual: 'other',
  other: 'other',
}
type SiteForm = {
  site_type: string
  address: string
  city: string
  state: string
  country: string
  entity_id: string | null
}

/** What a place of work tells of a site: only what nobody has filled in. */
export function fromLocation(form: SiteForm, location: Location): Partial<SiteForm> {
  const address = jsonObject(location.address)
  const line = jsonText(address.line1) || jsonText(address.street)
  // The entity goes the other way round from the rest: that of the place wins, and the form's
  // stays if the place has none. The type is taken over just while the form says "office", and a
  // kind not in the table becomes "other".
  return {
    entity_id: location.entity_id ?? form.entity_id,
    address: form.address || line,
    city: form.city || jsonText(address.city),
    state: form.state || jsonText(address.state),
    country: form.country || jsonText(address.country) || (location.country_code ?? ''),
    ...(form.site_type === 'office' &&
      location.location_type && { site_type: siteTypeOf[location.location_type] ?? 'other' }),
  }
}

export const siteTypes: Record<string, Text> = {
  office: text('safety:site.office', 'Office'),
  warehouse: text('safety:site.warehouse', 'Warehouse'),
  retail: text('safety:site.retail', 'Shop'),
  factory: text('safety:site.factory', 'Workshop or factory'),
  construction: text('safety:site.construction', 'Construction site'),
  other: text('safety:site.other', 'Other'),
}
export const severities: Record<string, Text> = {
  low: text('safety:severity.low', 'Low'),
  medium: text('safety:severity.medium', 'Medium'),
  high: text('safety:severity.high', 'High'),
  critical: text('safety:severity.critical', 'Critical'),
}
/**
 * Has the same keys as severities, so a level added there needs a tone here. The const assertion
 * keeps the exact tone names as types.
 */
export const severityTones = { low: 'neutral', medium: 'amber', high: 'orange', critical: 'red' } as const
export const incidentTypes: Record<string, Text> = {
  incident: text('safety:incident.incident', 'Accident'),
  near_miss: text('safety:incident.nearMiss', 'Near miss'),
  hazard: text('safety:incident.hazard', 'Hazard'),
  damage: text('safety:incident.damage', 'Damage'),
}
export const frequencies: Record<string, Text> = {
  weekly: text('safety:every.week', 'Every week'),
  monthly: text('safety:every.month', 'Every month'),
  quarterly: text('safety:every.quarter', 'Every quarter'),
  yearly: text('safety:every.year', 'Every year'),
}
