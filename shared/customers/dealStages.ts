import { text, type Text } from '~/packages/core/text'
import type { Tone } from '~/shared/ui/tones'

export type DealStage = {
  id: string
  label: Text
  /** Open stages grow stronger towards the end; outcomes have a colour of their own. */
  strength?: number
  tone?: Tone
}

export const pipelineStages: DealStage[] = [
  { id: 'lead', label: text('crm:stage.lead', 'Lead'), strength: 0.4 },
  { id: 'qualified', label: text('crm:stage.qualified', 'Qualified'), strength: 0.6 },
  { id: 'proposal', label: text('crm:stage.proposal', 'Proposal'), strength: 0.8 },
  { id: 'negotiation', label: text('crm:stage.negotiation', 'Negotiation'), strength: 1 },
  { id: 'won', label: text('crm:stage.won', 'Won'), tone: 'green' },
  { id: 'lost', label: text('crm:stage.lost', 'Lost'), tone: 'neutral' },
]

/** What other systems call our stages. The database closes deals by the same names. */
const otherNames: Record<string, string> = {
  closed_won: 'won',
  closed_lost: 'lost',
  new: 'lead',
  qualification: 'qualified',
  proposal_sent: 'proposal',
  negotiating: 'negotiation',
}

/** Stages of a workspace that it wants to see as others: its own word for each. */
export type StageMappings = Record<string, string>

/** By this the meaning of a stored text is looked up. */
export const stageKey = (stage: string) =>
  stage
    .trim()
    .toLowerCase()
    .replace(/[\s-]+/g, '_')

/** The stage that a stored text means. One that means none of ours stays as it is, and is a stage by itself. */
export function canonicalDealStage(stored: string | null | undefined, mappings: StageMappings = {}): string {
  const stage = stageKey(stored || 'lead')
  return mappings[stage] ?? otherNames[stage] ?? stage
}

export function isOpenDealStage(stored: string | null | undefined, mappings?: StageMappings): boolean {
  const stage = canonicalDealStage(stored, mappings)
  return stage !== 'won' && stage !== 'lost'
}

/** A stored stage that is none of ours, in words. */
export function foreignStageName(stored: string): string {
  const words = stored.trim().replace(/[\s_-]+/g, ' ')
  return words.charAt(0).toUpperCase() + words.slice(1)
}
