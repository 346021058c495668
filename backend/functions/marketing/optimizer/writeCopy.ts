import * as v from 'valibot'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { adButtons } from '~/packages/core/marketing/adButtons'
import { askOptimizer, isAway, requireProvider } from './askOptimizer'

const texts = v.fallback(v.array(v.pipe(v.string(), v.trim())), [])
const copy = v.object({ headlines: texts, descriptions: texts, call_to_actions: texts })

const task = `You write ads for a company. Answer only with JSON:
{"headlines": [5 different ones of at most 30 characters], "descriptions": [5 different ones of at most 90 characters], "call_to_actions": [5, each one of: ${adButtons.join(', ')}]}.
Write in the language of what you are told about the product. Say nothing that is not known of it: no prices, no discounts, no awards.`

const readTexts = `
  select headline, description from hub_ad_creatives where campaign_id = $1 and headline <> '' order by place limit 10`

type Wish = { workspaceId: string; campaignId: string; productInfo: string }

/** What ads could say. */
export async function writeCopy(call: FunctionCall, { workspaceId, campaignId, ...about }: Wish) {
  const provider = requireProvider(call, workspaceId)
  const present = campaignId === 'new' ? [] : await call.asCaller((sql) => sql.query(readTexts, [campaignId]))
  const answer = await askOptimizer(call, provider, { workspaceId, task, data: { ...about, present } }, copy)
  if (isAway(answer)) return answer
  const known = new Set<string>(adButtons)
  return {
    headlines: answer.headlines.filter(Boolean).map((text) => text.slice(0, 90)),
    descriptions: answer.descriptions.filter(Boolean),
    call_to_actions: answer.call_to_actions.filter((text) => known.has(text)),
  }
}
