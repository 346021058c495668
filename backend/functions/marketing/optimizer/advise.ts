import * as v from 'valibot'
import { providerFor } from '~/backend/functions/core/ai/provider'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { askOptimizer, isAway, requireProvider } from './askOptimizer'
import { judgeResults, type Figures } from './judgeResults'

const texts = v.fallback(v.array(v.pipe(v.string(), v.trim())), [])

type Row = { about: object; own: Figures; before: Figures; others: Figures }

const figures = (filter: string) => `
  select json_build_object('impressions', coalesce(sum(impressions), 0), 'clicks', coalesce(sum(clicks), 0),
    'spend', coalesce(sum(spend), 0), 'conversions', coalesce(sum(conversions), 0))
  from hub_ad_performance where ${filter}`
const lately = 'date between current_date - 30 and current_date - 1'

/** A campaign with its texts and figures, beside those of all others at its network. */
const read = `
  select json_build_object('name', c.name, 'network', c.platform, 'objective', c.objective, 'budget', c.budget_amount,
      'currency', c.currency, 'targeting', c.targeting, 'ads', (
        select json_agg(json_build_object('headline', headline, 'text', description)) from hub_ad_creatives where campaign_id = c.id)) as about,
    (${figures(`campaign_id = c.id and ${lately}`)}) as own,
    (${figures(`campaign_id = c.id and date between current_date - 60 and current_date - 31`)}) as before,
    (${figures(`${lately} and campaign_id in (select o.id from hub_ad_campaigns o where o.workspace_id = c.workspace_id
        and o.platform = c.platform and o.currency = c.currency and o.id <> c.id)`)}) as others
  from hub_ad_campaigns c where c.id = $1 and c.workspace_id = $2`

async function readCampaign({ asCaller }: FunctionCall, { campaignId, workspaceId }: Wish): Promise<Row> {
  const [row] = await asCaller((sql) => sql.query<Row>(read, [campaignId, workspaceId]))
  if (!row) throw new FunctionProblem(404, 'This campaign no longer exists')
  return row
}

const judgement = v.object({
  summary: v.string(),
  strengths: texts,
  weaknesses: texts,
  recommendations: texts,
  predicted_improvement: v.fallback(v.number(), 0),
})

const judgeTask = `You judge how an ad campaign does, for whoever pays for it. "own" are its figures of the last 30 days, "before" those of the 30 days before them, "others" those of the company's other campaigns at the same network. Answer only with JSON:
{"summary": one or two sentences, "strengths": [short], "weaknesses": [short], "recommendations": [at most 4 things to do, the most useful first], "predicted_improvement": by how many percent the results could grow}.
Write in the language "LANGUAGE". Rely on the figures alone.`

type Wish = { workspaceId: string; campaignId: string; language: string }

/** Why a campaign does well or badly. Without a provider its figures beside those of others say so. */
export async function analyse(call: FunctionCall, wish: Wish) {
  const row = await readCampaign(call, wish)
  const provider = providerFor(wish.workspaceId, call.backend.database)
  if (!provider) return { findings: judgeResults(row.own, row.before, row.others) ?? null }
  const task = judgeTask.replace('LANGUAGE', wish.language)
  return askOptimizer(call, provider, { workspaceId: wish.workspaceId, task, data: row }, judgement)
}

const age = v.pipe(v.number(), v.integer())
const audience = v.object({
  interests: texts,
  behaviors: texts,
  demographics: v.object({ age_min: age, age_max: age, genders: v.array(v.picklist(['all', 'female', 'male'])) }),
  reasoning: v.fallback(v.string(), ''),
})

const audienceTask = `You say whom an ad campaign should reach in place of those whom it reaches now. Answer only with JSON:
{"interests": [3 to 6, in English, each as an ad network would name it], "behaviors": [at most 3], "demographics": {"age_min": at least 18, "age_max": at most 65, which stands for everybody older, "genders": ["all"], ["female"] or ["male"]}, "reasoning": two sentences}.
Write behaviors and reasoning in the language "LANGUAGE".`

const within = (value: number) => Math.min(Math.max(value, 18), 65)

/** Whom a campaign could reach instead. */
export async function suggestAudience(
  call: FunctionCall,
  { objective, productInfo, ...wish }: Wish & { objective: string; productInfo: string },
) {
  const provider = requireProvider(call, wish.workspaceId)
  const data = { ...(await readCampaign(call, wish)), objective, product: productInfo }
  const task = audienceTask.replace('LANGUAGE', wish.language)
  const answer = await askOptimizer(call, provider, { workspaceId: wish.workspaceId, task, data }, audience)
  if (isAway(answer)) return answer
  const { age_min, age_max, genders } = answer.demographics
  const ages = [within(age_min), within(age_max)].toSorted((one, next) => one - next)
  const gender = genders.length === 1 ? genders : ['all' as const]
  return { ...answer, demographics: { age_min: ages[0] ?? 18, age_max: ages[1] ?? 65, genders: gender } }
}
