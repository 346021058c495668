import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { AskUnit, UnitAnswer } from './SfuConnection'

/** Asks the forwarding unit with the pass for a meeting or a call. */
export const askUnitAs =
  (pass: string): AskUnit =>
  (question) =>
    callAsVisitor<UnitAnswer>('/functions/v1/cloudflare-media-proxy', question, pass)
