/*
 * Offers the writes on onboarding flows as four mutations: copy, save, change of single fields and
 * delete. Copy and save build the definition with the same merge, in which the editor's values win
 * over those of the row. After a write the preset queries are refreshed, and each mutation carries
 * its own title for a failure.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import type { FlowDefinition } from '~/modules/auth/services/flows/flowDefinition'
import { keyOfCopy } from '~/modules/operators/services/beginnings/copyKey'
import { refreshPresetQueries, type OnboardingFlow } from '~/modules/operators/services/beginnings/presetsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { changeRow, deleteRow } from '~/shared/records/changeRow'

/** What the editor does not know of a stored definition stays in it. */
const storedAs = (flow: OnboardingFlow, definition: FlowDefinition): Json =>
  JSON.parse(JSON.stringify({ ...jsonObject(flow.definition), ...definition }))

/** Inserts a copy with what the editor holds, unsaved changes included, and answers its key. */
async function duplicateFlow(
  selected: OnboardingFlow | undefined,
  flows: OnboardingFlow[],
  definition: FlowDefinition,
): Promise<string> {
  if (!selected) throw new Error('No flow selected')
  // The new key is worked out from the keys in the list given to the hook, so that list has to be
  // current.
  const flow_key = keyOfCopy(
    selected.flow_key,
    flows.map((flow) => flow.flow_key),
  )
  // The copy is an active flow of its own, also when the source is a system flow or switched off.
  // A source without a name lends its key: "welcome" becomes "welcome (copy)".
  const copy = {
    flow_key,
    display_name: `${selected.display_name ?? selected.flow_key} (copy)`,
    description: selected.description,
    renderer: selected.renderer,
    definition: storedAs(selected, definition),
    is_system: false,
    is_active: true,
    updated_at: new Date().toISOString(),
  }
  // Without throwOnError a refused insert would resolve with an error inside, and the mutation
  // would count as done.
  await backendClient.from('onboarding_flows').insert(copy).throwOnError()
  return flow_key
}

/** What can be done with the flows. */
export function useFlows(flows: OnboardingFlow[]) {
  const { t } = useTranslation('flows')
  const queryClient = useQueryClient()
  const refresh = () => refreshPresetQueries(queryClient)
  const duplicate = useMutation({
    mutationFn: async ({ flow, definition }: { flow: OnboardingFlow; definition: FlowDefinition }) => {
      const key = await duplicateFlow(flow, flows, definition)
      await refresh()
      return key
    },
    meta: { failureTitle: t('notDuplicated', 'The flow could not be duplicated') },
  })
  const save = useMutation({
    mutationFn: async ({ flow, definition }: { flow: OnboardingFlow; definition: FlowDefinition }) => {
      // The merge is shallow: stored {a: 1, x: 2} and edited {a: 5} give {a: 5, x: 2}, while a
      // nested object is replaced whole. A key the editor sets to undefined is dropped by the JSON
      // round trip, so it leaves the stored definition.
      await changeRow('onboarding_flows', flow.id, { definition: storedAs(flow, definition) })
      await refresh()
    },
    meta: { failureTitle: t('notSaved', 'The flow could not be saved') },
  })
  const change = useMutation({
    // The id is split off to pick the row, so that it is not among the written fields.
    mutationFn: ({
      id,
      ...changes
    }: Pick<OnboardingFlow, 'id'> & Partial<Pick<OnboardingFlow, 'is_active' | 'display_name' | 'description'>>) =>
      changeRow('onboarding_flows', id, changes),
    meta: { failureTitle: t('notSaved', 'The flow could not be saved') },
    onSuccess: refresh,
  })
  const remove = useMutation({
    mutationFn: ({ id }: OnboardingFlow) => deleteRow('onboarding_flows', id),
    meta: { failureTitle: t('notDeleted', 'The flow could not be deleted') },
    onSuccess: refresh,
  })
  return { duplicate, save, change, remove }
}
