/*
 * Keeps the state of the setup form and writes it to the backend. The settings yield a recommended
 * preset, whose folder list is built at once; the list of another preset is built when it is first
 * chosen, and `lists` then holds what is typed under each id. `folders` is the list of the chosen
 * preset, and `save` sends it along with the preset and the answer about customers. That answer is
 * also written on its own as soon as it is switched, without waiting for `save`.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { folderName, presets, recommendPreset, type SetupFolder } from '~/modules/knowledge/services/setup/presets'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { showToast } from '~/shared/ui/showToast'

/**
 * The id tells rows apart while they are edited, even when two names are equal or empty. `save`
 * sends the names alone.
 */
export type NamedFolder = SetupFolder & { id: string }

const rowOf = (name: string): NamedFolder => ({ id: crypto.randomUUID(), name })

/** Which folders the knowledge base begins with, and whether customers may hear of what comes into it. */
export function useSetup() {
  const { t } = useTranslation('kb')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { settings } = useWorkspaceSettings()
  const stored = jsonObject(settings.kb_setup)
  const { industry, business_type } = jsonObject(settings.company_details)
  // What the business has told the AI counts before what stands on its papers.
  const profile = jsonObject(jsonObject(settings.brain_setup).lastSetupData)
  // The order of the spread counts: a `business_type` among the settings themselves replaces the
  // one from the company details, while `industry` comes last and replaces whatever the settings
  // hold.
  const recommended = recommendPreset({ business_type, ...settings, industry: profile.industry || industry })

  const foldersOf = (id: string): NamedFolder[] => {
    const names = Array.isArray(stored.folders) ? stored.folders.filter((name) => typeof name === 'string') : []
    // Stored names return for the preset they were saved under. Any other id gets the preset's own
    // folders, and one that is unknown or has none begins with two empty rows to type in.
    if (id === stored.presetId && names.length > 0) return names.map(rowOf)
    const preset = presets.find((one) => one.id === id)
    if (!preset || preset.folders.length === 0) return [rowOf(''), rowOf('')]
    return preset.folders.map((folder) => ({ ...rowOf(folderName(t, preset, folder)), key: folder.key }))
  }
  // The recommendation counts as the beginning only on the first render. Settings that change
  // later move `recommended`, but not the choice.
  const [presetId, setPreset] = useState(recommended)
  // What was typed stays while somebody looks at the other presets.
  const [lists, setLists] = useState<Record<string, NamedFolder[]>>(() => ({ [recommended]: foldersOf(recommended) }))
  const [isForCustomers, showForCustomers] = useState(stored.isForCustomers === true)
  const tellCustomers = useMutation({
    mutationFn: async (isOn: boolean) => {
      await backendClient
        .rpc('tell_customers_of_documents', { p_workspace_id: workspaceId, p_is_on: isOn })
        .throwOnError()
    },
    onMutate: showForCustomers,
    // The switch moves before the backend has answered, so a failure puts back the opposite of
    // what was asked for.
    onError: (_, isOn) => showForCustomers(!isOn),
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['workspaces'] }),
    meta: { failureTitle: t('setup.notChanged', 'This could not be changed') },
  })
  const folders = lists[presetId] ?? []

  const save = useMutation({
    mutationFn: async () => {
      await backendClient
        .rpc('set_up_knowledge', {
          p_workspace_id: workspaceId,
          p_preset_id: presetId,
          p_folders: folders.map(({ name }) => name.trim()),
          p_is_for_customers: isForCustomers,
        })
        .throwOnError()
    },
    onSuccess: async () => {
      showToast({
        title: t('setup.done', {
          defaultValue_one: '{{count}} folder is ready',
          defaultValue_other: '{{count}} folders are ready',
          count: folders.length,
        }),
      })
      const lists = ['workspaces', 'kb-all-folders', 'document-folders', 'kb-folder-docs']
      // The mutation waits for this promise, so `save` stays pending until the lists in view have
      // been fetched anew.
      await Promise.all(lists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
    },
    meta: { failureTitle: t('setup.failed', 'The folders could not be created') },
  })
  return {
    recommended,
    presetId,
    choose(id: string) {
      setPreset(id)
      // A list that exists is left alone, otherwise a second look at a preset would throw away
      // what was typed there.
      if (!lists[id]) setLists({ ...lists, [id]: foldersOf(id) })
    },
    folders,
    setFolders: (next: NamedFolder[]) => setLists({ ...lists, [presetId]: next }),
    addFolder: () => setLists({ ...lists, [presetId]: [...folders, rowOf('')] }),
    isForCustomers,
    setForCustomers: tellCustomers.mutate,
    save,
  }
}
