/*
 * Holds the shared words, addresses and rules of recruitment. The tables turn stored keys into
 * translatable names, so a key has to stay as it is in the database while its label may change.
 * Small functions bring loose stored values into a form that screens can rely on, such as a job's
 * status or a candidate's name. For offers, emptyOffer makes the blank form and fromRequisition
 * works out what a job adds to it; the two share a notion of what counts as untouched and must
 * change together. Nothing here reads or writes data.
 */
import { wholeName } from '~/packages/core/people/wholeName'
import { text, type Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { Database } from '~/packages/db/database.types'

type Tables = Database['public']['Tables']
/**
 * Row types come from the generated database types, so a changed column shows up as a type error
 * wherever it is used.
 */
export type Requisition = Tables['job_requisitions']['Row']
export type Candidate = Tables['candidates']['Row']
export type Offer = Tables['candidate_offers']['Row']
export type Scorecard = Tables['interview_scorecards']['Row']
export type PipelineStage = Tables['recruitment_pipeline_stages']['Row']

export const recruitmentAddress = '/hr/recruitment'
export const jobAddress = (id: string) => `${recruitmentAddress}/jobs/${id}`
export const candidateAddress = (id: string) => `${recruitmentAddress}/candidates/${id}`
/**
 * Leave a key out if it is unknown: URLSearchParams would write undefined as a word. With a job
 * alone the address ends in offer?job= and its id, and with nothing known it ends in a bare
 * question mark.
 */
export const offerAddress = (known: { job?: string; candidate?: string } = {}) =>
  `${recruitmentAddress}/offer?${new URLSearchParams(known)}`

/** The columns after the last stage. */
export type Outcome = 'hired' | 'rejected'
export const outcomes: Record<Outcome, Text> = {
  hired: text('recruitment:outcome.hired', 'Hired'),
  rejected: text('recruitment:outcome.rejected', 'Rejected'),
}

/** The usual stages by the names under which they are kept. Others are the workspace's own words. */
export const stageNames: Record<string, Text> = {
  Applied: text('recruitment:stage.applied', 'Applied'),
  Screening: text('recruitment:stage.screening', 'Screening'),
  Interview: text('recruitment:stage.interview', 'Interview'),
  Offer: text('recruitment:stage.offer', 'Offer'),
}

/**
 * The keys are stored with the candidate; careers_page is what an application through the public
 * page gets.
 */
export const sources: Record<string, Text> = {
  careers_page: text('recruitment:source.careersPage', 'Careers page'),
  referral: text('recruitment:source.referral', 'Referral'),
  linkedin: text('recruitment:source.linkedin', 'LinkedIn'),
  finn: text('recruitment:source.finn', 'FINN'),
  direct: text('recruitment:source.direct', 'Wrote to us'),
  other: text('recruitment:source.other', 'Other'),
}

export const adStyles: Record<string, Text> = {
  professional: text('recruitment:style.professional', 'Professional'),
  friendly: text('recruitment:style.friendly', 'Friendly'),
  bold: text('recruitment:style.bold', 'Bold'),
  short: text('recruitment:style.short', 'Short and plain'),
}

/**
 * The combination of as const and satisfies checks the shape of each entry and still keeps the
 * exact keys, from which Recommendation is made. A plain Record type would widen them to string.
 */
export const recommendations = {
  strong_yes: { label: text('recruitment:recommend.strongYes', 'Strong Yes'), tone: 'green' },
  yes: { label: text('recruitment:recommend.yes', 'Yes'), tone: 'teal' },
  neutral: { label: text('recruitment:recommend.neutral', 'Neutral'), tone: 'neutral' },
  no: { label: text('recruitment:recommend.no', 'No'), tone: 'orange' },
  strong_no: { label: text('recruitment:recommend.strongNo', 'Strong No'), tone: 'red' },
} as const satisfies Record<string, { label: Text; tone: string }>
export type Recommendation = keyof typeof recommendations

type ScorecardTemplate = { name: Text; criteria: Record<string, Text> }
/**
 * Criteria used by more than one template stand here once. They go in by shorthand, so the name of
 * the constant is also the key of the criterion, and renaming it changes that key.
 */
const care = text('recruitment:criterion.care', 'Care')
const teamwork = text('recruitment:criterion.teamwork', 'Works with others')
const motivation = text('recruitment:criterion.motivation', 'Wants this job')
const communication = text('recruitment:criterion.communication', 'Makes themselves clear')
export const scorecardTemplates: Record<string, ScorecardTemplate> = {
  general: {
    name: text('recruitment:scorecard.general', 'First interview'),
    criteria: { motivation, communication, teamwork },
  },
  craft: {
    name: text('recruitment:scorecard.craft', 'Skill and craft'),
    criteria: {
      skill: text('recruitment:criterion.skill', 'Skill'),
      safety: text('recruitment:criterion.safety', 'Works safely'),
      care,
      teamwork,
    },
  },
  lead: {
    name: text('recruitment:scorecard.lead', 'Leading people'),
    criteria: {
      leading: text('recruitment:criterion.leading', 'Leads by example'),
      deciding: text('recruitment:criterion.deciding', 'Decides well'),
      communication,
      motivation,
    },
  },
}

type Named = Pick<Candidate, 'first_name' | 'last_name' | 'email'>
/**
 * Falls back to the address when there is no name, and to an empty string when that is null too,
 * so callers always get text.
 */
export const candidateName = ({ first_name, last_name, email }: Named): string =>
  wholeName({ first_name, last_name }) || (email ?? '')

export type JobStatus = 'draft' | 'published' | 'closed'
/**
 * Both open and published count as published. A value that is not known here becomes draft, so an
 * unexpected status does not make a job look public.
 */
export const jobStatus = (status: string): JobStatus =>
  status === 'open' || status === 'published' ? 'published' : status === 'closed' ? 'closed' : 'draft'

/** How an offer stands on a day: one that nobody answered in time has expired. */
export const offerStatus = ({ status, expires_at }: Pick<Offer, 'status' | 'expires_at'>, today: string): string =>
  status === 'sent' && expires_at && expires_at < today ? 'expired' : status

type Shared = Pick<Requisition, 'title' | 'department' | 'location'>
/** What colleagues paste wherever they know people. `bonus` is the written amount that they earn by it. */
export function shareText(job: Shared, company: string, bonus: string): string {
  const { t } = translations
  // Empty parts drop out before joining. A job with a location but no department gives the
  // location alone, without a dot, and one with neither gives two lines instead of three.
  return [
    company
      ? t('recruitment:share.titleAt', "We're hiring a {{title}} at {{company}}.", { title: job.title, company })
      : t('recruitment:share.title', "We're hiring a {{title}}.", { title: job.title }),
    [job.department, job.location].filter(Boolean).join(' · '),
    bonus
      ? t('recruitment:share.bonus', 'Refer someone who gets hired and earn {{amount}}.', { amount: bonus })
      : t('recruitment:share.plain', 'Know someone who would be a great fit? Send them my way.'),
  ]
    .filter(Boolean)
    .join('\n')
}

/**
 * The blanks carry meaning for fromRequisition: an empty string or a null salary counts as not
 * filled in, and full_time as not chosen. The casts are needed because OfferForm is inferred from
 * this object, and a bare null would allow no other value later.
 */
export const emptyOffer = (currency: string) => ({
  offer_type: 'employment',
  candidate_name: '',
  candidate_email: '',
  position: '',
  department: '',
  employment_type: 'full_time',
  salary: null as number | null,
  currency,
  salary_frequency: 'annual',
  manager_name: '',
  start_date: null as string | null,
  additional_benefits: '',
  custom_notes: '',
  response_deadline: null as string | null,
})
export type OfferForm = ReturnType<typeof emptyOffer>

/** How long an offer can be signed that holds until a day, as envelopes count. */
export const daysToSign = (lastDay: string, today: string): number =>
  Math.min(365, Math.max(1, Math.round((Date.parse(lastDay) - Date.parse(today)) / 86_400_000)))

/** What the ad of a job adds to an offer: only what is still empty, and no currency that somebody has chosen. */
export function fromRequisition(form: OfferForm, job: Requisition, hasOwnCurrency: boolean): Partial<OfferForm> {
  // Texts use || so that an empty string gives way to the job, but the salary uses ??, so a typed
  // 0 stays. An empty salary takes the maximum, or the minimum if there is none: null and 11 give
  // 11. Keys that are left out keep the form's own value when the result is laid over it.
  return {
    position: form.position || job.title,
    department: form.department || (job.department ?? ''),
    employment_type: form.employment_type === 'full_time' ? job.employment_type : form.employment_type,
    salary: form.salary ?? job.salary_max ?? job.salary_min,
    // The ad says for how long its own amount is paid.
    ...(form.salary === null && { salary_frequency: job.salary_frequency }),
    additional_benefits: form.additional_benefits || (job.benefits ?? ''),
    ...(!hasOwnCurrency && { currency: job.salary_currency }),
  }
}
