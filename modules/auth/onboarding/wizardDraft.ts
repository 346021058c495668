import { localText, readJson } from '~/packages/db/textStore'
import { emptyWizard, type WizardData } from './wizard'

export type WizardDraft = { step: number; data: WizardData }

const keyOf = (userId: string) => `zorvex:workspace_draft:${userId}`

/** What the person had filled in before; it stays until the workspace exists. */
export function readWizardDraft(userId: string): WizardDraft {
  const stored = readJson<WizardDraft>(localText.get(keyOf(userId)))
  const data = { ...emptyWizard, ...stored?.data }
  // The preview of a logo that was still on its way has gone with its page.
  return { step: stored?.step ?? 0, data: data.logoUrl.startsWith('blob:') ? { ...data, logoUrl: '' } : data }
}

export const keepWizardDraft = (userId: string, draft: WizardDraft): boolean =>
  localText.set(keyOf(userId), JSON.stringify(draft))

export const forgetWizardDraft = (userId: string): void => localText.remove(keyOf(userId))
