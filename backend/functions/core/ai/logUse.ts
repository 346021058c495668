import type { Sql } from '~/backend/server/database/database'
import { costOfTokens, type CountedTokens } from './countTokens'

/** One request to an AI service, as the people who run the platform see it. */
export type AiUse = {
  /** None for what the platform asks for itself. */
  workspaceId: string | null
  userId: string | null
  feature: string
  /** The kind of step in an automation that asked. */
  step?: string
  /** What was asked for, such as "chat" or "speech". */
  service: string
  model: string
  /** Which application asked with a token of its own. */
  application?: string
  tokens: CountedTokens
  /** What the workspace has spent of its day. */
  credits: number
  /** When it was asked, by `performance.now()`. */
  start: number
  problem?: string
}

const add = `
  insert into ai_usage_log (workspace_id, user_id, feature, action_type, service, model, service_app_name, tokens_input, tokens_output,
    credits, cost, response_time_ms, success, error_message)
  values ($1, $2, $3, $4, $5, $6, $7, $8, $9, $10, $11, $12, $13, $14)`

/** Writes a request down once it has ended. Nobody waits for it. */
export function logUse(database: Pick<Sql, 'query'>, use: AiUse): void {
  const { tokens, problem, model } = use
  database
    .query(add, [
      use.workspaceId,
      use.userId,
      use.feature,
      use.step ?? null,
      use.service,
      model || null,
      use.application ?? null,
      tokens.input,
      tokens.output,
      use.credits,
      costOfTokens(model, tokens),
      Math.round(performance.now() - use.start),
      problem === undefined,
      problem?.slice(0, 500) ?? null,
    ])
    .catch((error: unknown) => console.error('[ai] A request was not written down:', error))
}
