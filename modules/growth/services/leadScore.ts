export type LeadTier = 'hot' | 'warm' | 'cold'

type LeadFactors = {
  hasEmail: boolean
  hasPhone: boolean
  hasCompany: boolean
  hasDeal: boolean
  recentActivity: boolean
}

export type LeadScore = { score: number; tier: LeadTier | null; suggestedTier: LeadTier; factors: LeadFactors }

/** What speaks for a sale. The database counts leads by the same points: `get_lead_stats_fast`. */
export const leadPoints: Record<keyof LeadFactors, number> = {
  hasEmail: 20,
  hasPhone: 10,
  hasCompany: 15,
  hasDeal: 30,
  recentActivity: 25,
}

const day = 24 * 3600 * 1000

type Scored = {
  email: string | null
  phone: string | null
  company_id: string | null
  /** When something last happened with them. That somebody typed them in is no sign of interest. */
  last_activity_at: string | null
}

/** How likely it is that somebody buys. */
export function computeLeadScore(contact: Scored, hasDeal = false, now = new Date()): LeadScore {
  const factors: LeadFactors = {
    hasEmail: Boolean(contact.email),
    hasPhone: Boolean(contact.phone),
    hasCompany: Boolean(contact.company_id),
    hasDeal,
    recentActivity: Math.floor((now.getTime() - Date.parse(contact.last_activity_at ?? '')) / day) <= 7,
  }
  const names = Object.keys(leadPoints) as (keyof LeadFactors)[]
  const score = names.reduce((sum, name) => sum + (factors[name] ? leadPoints[name] : 0), 0)
  return { score, tier: null, suggestedTier: score >= 60 ? 'hot' : score >= 30 ? 'warm' : 'cold', factors }
}
