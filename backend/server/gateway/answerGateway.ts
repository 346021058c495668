import type { Answer } from '~/backend/server/backend'
import { answerFunction } from '~/backend/server/functions/answerFunction'

/** Below /v1 applications and operators ask AI, at the addresses that AI services have. One function answers all of them. */
export const answerGateway: Answer = (visit, backend) =>
  answerFunction({ ...visit, url: new URL('/functions/v1/ai-gateway', visit.url) }, backend)
