import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { workAside } from '~/backend/server/workAside'
import type { EnvelopeField } from '~/packages/core/signing/envelopeFields'

/** What people have filled in goes onto the document that they were sent; or several become one. */
export type PaperWork =
  | { file: Uint8Array; fields: EnvelopeField[]; answers: Record<string, string> }
  | { files: Uint8Array[] }

export type ToldPaper = { paper: Uint8Array } | { problem: string }

/** Writes a document in a thread of its own: a few bytes of one from outside may unpack to much. */
export async function paperAside(work: PaperWork): Promise<Uint8Array> {
  const limits = { longest: 60_000, resourceLimits: { maxOldGenerationSizeMb: 768 } }
  const told = await workAside<ToldPaper>('paperWorker', work, limits)
  if (!told) throw new FunctionProblem(422, 'This document is too large to be created')
  if ('problem' in told) throw new Error(told.problem)
  return told.paper
}
