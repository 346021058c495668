import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { browserCountry } from '~/packages/core/countries'
import { backendClient } from '~/packages/db/backendClient'
import type { WizardData } from './wizard'
import { usualStyle } from './templateStyles'
import { keepWizardDraft, readWizardDraft } from './wizardDraft'

/** Asks a moment after the last letter whether the name is free. */
function nameQuery(name: string) {
  return {
    queryKey: ['workspace-name', name],
    enabled: name !== '',
    queryFn: async ({ signal }: { signal: AbortSignal }) => {
      await new Promise((resolve) => setTimeout(resolve, 300))
      signal.throwIfAborted()
      const { data } = await backendClient
        .rpc('workspace_name_available', { p_name: name })
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  }
}

/** The new workspace as far as it is described. All of it outlives a reload, until the workspace exists. */
export function useWizard(userId: string) {
  const [draft, setDraft] = useState(() => {
    const { step, data } = readWizardDraft(userId)
    return {
      step,
      data: { ...data, country: data.country || browserCountry(), templateStyle: data.templateStyle || usualStyle },
    }
  })
  useEffect(() => {
    keepWizardDraft(userId, draft)
  }, [userId, draft])
  const { data: nameAvailable } = useQuery(nameQuery(draft.data.workspaceName.trim()))

  /** Takes the values, or works them out of what stands there by then. */
  const change = (patch: Partial<WizardData> | ((data: WizardData) => WizardData)) =>
    setDraft(({ step, data }) => ({ step, data: typeof patch === 'function' ? patch(data) : { ...data, ...patch } }))
  const goTo = (step: number) => setDraft(({ data }) => ({ step, data }))
  return { step: draft.step, data: { ...draft.data, nameAvailable }, change, goTo }
}

export type Wizard = ReturnType<typeof useWizard>
