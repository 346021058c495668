/*
 * Takes an order for AI help with ads, checks it and hands it to the module that does the work.
 * The action in the body decides which fields are required and which module is called. Before that
 * the caller must be signed in, may contribute to marketing in the workspace, and needs the
 * feature switched on there.
 */
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { adPlatforms } from '~/packages/core/marketing/adPlatforms'
import { type FeatureFlag, isSwitchOn } from '~/packages/core/rights/featureFlags'
import { analyse, suggestAudience } from './optimizer/advise'
import { applyBudgets, proposeBudgets } from './optimizer/budgets'
import { writeCopy } from './optimizer/writeCopy'

const uuid = v.pipe(v.string(), v.uuid())
const words = v.pipe(v.string(), v.maxLength(2000))
/**
 * The lower limit keeps out zero and negative budgets, the upper one absurd ones.
 */
const amount = v.pipe(v.number(), v.minValue(0.01), v.maxValue(1e9))
const several = <Item extends v.GenericSchema>(item: Item) => v.pipe(v.array(item), v.minLength(1), v.maxLength(100))
/** In which the reasons are written. */
const language = v.optional(v.pipe(v.string(), v.maxLength(20)), 'en')

/**
 * 'new' is accepted only for texts, which can be written before the campaign is saved; the other
 * actions need stored ones. Lists hold 1 to 100 entries. Of an allocation only suggestedBudget is
 * held to the limits of amount.
 */
const order = v.variant('action', [
  v.object({
    action: v.literal('generate_copy'),
    workspaceId: uuid,
    campaignId: v.union([uuid, v.literal('new')]),
    platform: v.picklist(adPlatforms),
    objective: words,
    productInfo: words,
    brandVoice: v.optional(words),
  }),
  v.object({ action: v.literal('analyze_performance'), workspaceId: uuid, campaignId: uuid, language }),
  v.object({
    action: v.literal('suggest_audience'),
    workspaceId: uuid,
    campaignId: uuid,
    objective: words,
    productInfo: words,
    language,
  }),
  v.object({
    action: v.literal('optimize_budget'),
    workspaceId: uuid,
    campaignIds: several(uuid),
    totalBudget: amount,
    language,
  }),
  v.object({
    action: v.literal('apply_budget'),
    workspaceId: uuid,
    allocations: several(v.object({ campaignId: uuid, currentBudget: v.number(), suggestedBudget: amount })),
  }),
])

/**
 * Both questions are asked with the caller's own rights, and either one failing ends the call with
 * 403.
 */
async function requireRight({ asCaller }: FunctionCall, workspaceId: string) {
  // The select names no columns: a row comes back or it doesn't, and only the number of rows is
  // looked at.
  const [mine, flags] = await asCaller(async (sql) => [
    await sql.query(`select where $1 in (select my_workspaces('marketing', 'contribute'))`, [workspaceId]),
    await sql.query<FeatureFlag>(`select * from my_feature_flags() where key = 'ai.ad_optimizer'`),
  ])
  if (mine.length === 0) throw new FunctionProblem(403, 'You may not change ads in this workspace')
  if (!isSwitchOn(flags[0], workspaceId)) throw new FunctionProblem(403, 'This is switched off for your workspace')
}

/** What AI does for ads. It proposes; people decide, and the budgets of their plan pass the same gate as any other. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const sent = await readBody(call.request, order)
  // Has to come before every action, as the lines below do not ask for the right again.
  await requireRight(call, sent.workspaceId)
  if (sent.action === 'generate_copy') return writeCopy(call, sent)
  if (sent.action === 'analyze_performance') return analyse(call, sent)
  if (sent.action === 'suggest_audience') return suggestAudience(call, sent)
  if (sent.action === 'optimize_budget') return proposeBudgets(call, sent)
  // Only apply_budget is left here, which is how TypeScript knows that allocations exist.
  return applyBudgets(call, sent.workspaceId, sent.allocations)
})
