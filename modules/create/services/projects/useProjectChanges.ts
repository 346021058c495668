import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOpenProjectByType } from '~/shared/editor/projects/openProjectByType'
import {
  copyProject,
  eraseProjects,
  invalidateProjectQueries,
  moveProjects,
  projectLists,
  renameProject,
} from '~/modules/create/services/projectChanges'
import { saveOpenWork } from '~/packages/core/boot/openWork'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { ownChange, whileWriting } from '~/shared/live/ownChanges'
import { hideRecords } from '~/shared/records/cachedRows'
import { useRemoval } from '~/shared/records/useRemoval'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import type { ListedProject } from './listedProject'
import { nameOfCopyNow } from './nameOfCopy'
import { tellSkipped } from './tellSkipped'
import { tellWhile } from './tellWhile'

/** Those of these websites that visitors can open. Without a connection it fails at once, and the change tells of it. */
const onlineQuery = (ids: string[]) => ({
  ...backendQuery(['websites', 'online', ...ids], () =>
    backendClient.from('websites').select('id').eq('status', 'published').in('canvas_design_id', ids),
  ),
  networkMode: 'always' as const,
  retry: false,
})

/** Where nobody can say, any of them may be open to visitors. */
const perhapsOnline = (ids: string[]) => (onlineMonitor.online ? ids.map((id) => ({ id })) : [])

/** What can be done with a project without opening it. Where it stays in sight until it is deleted, `isLeaving` tells. */
export function useProjectChanges(staysInSight = false) {
  const { t } = useTranslation('projects')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const openProjectByType = useOpenProjectByType()
  const refresh = () => invalidateProjectQueries(queryClient)

  const rename = useMutation({
    mutationFn: ({ id, name }: { id: string; name: string }) => ownChange(renameProject(id, name)),
    onSuccess: refresh,
    meta: { failureTitle: t('notRenamed', 'Failed to rename project') },
  })

  const copy = useMutation({
    mutationFn: ({ id, name }: Pick<ListedProject, 'id' | 'name' | 'kind'>) => {
      return tellWhile(t('duplicate.inProgress', 'Making a copy…'), async () => {
        // Of a project that is open, what was typed last comes along.
        await saveOpenWork()
        const copied = { id: crypto.randomUUID(), copy_of: id, name: await nameOfCopyNow({ id, name }, workspaceId) }
        return ownChange(copyProject(copied))
      })
    },
    onSuccess: ({ id }, { kind }) => {
      refresh()
      showToast({
        title: t('duplicate.success', 'Copy created'),
        action: { label: t('open', 'Open'), onClick: () => openProjectByType(id, kind) },
      })
    },
    meta: { failureTitle: t('duplicate.error', "Couldn't create a copy") },
  })

  const restore = useMutation({
    mutationFn: (ids: string[]) => ownChange(moveProjects(ids, 'restore')),
    onSuccess: (back, asked) => {
      refresh()
      tellSkipped(asked, back)
      const count = back.length
      if (count > 0)
        showToast({
          title: t('restored', {
            defaultValue_one: 'Project brought back',
            defaultValue_other: '{{count}} projects brought back',
            count,
          }),
        })
    },
    meta: { failureTitle: t('notRestored', 'The project could not be brought back') },
  })

  const erase = useMutation({
    mutationFn: (ids: string[]) => whileWriting(eraseProjects(ids)),
    onSuccess: ({ erased, skipped }) => {
      if (erased.length > 0)
        showToast({
          title: t('erased', {
            defaultValue_one: 'Project deleted for good',
            defaultValue_other: '{{count}} projects deleted for good',
            count: erased.length,
          }),
        })
      const count = skipped.length
      if (count > 0)
        showToast({
          kind: 'error',
          title: t('notErased', {
            defaultValue_one: '{{count}} project could not be deleted for good',
            defaultValue_other: '{{count}} projects could not be deleted for good',
            count,
          }),
          text: t('notErasedText', {
            defaultValue_one: 'It no longer exists, or you may not delete it',
            defaultValue_other: '{{count}} projects no longer exist, or you may not delete them',
            count,
          }),
        })
    },
    onSettled: refresh,
    meta: { failureTitle: t('nothingErased', 'Nothing was deleted') },
  })
  const askToErase = async (projects: Pick<ListedProject, 'id' | 'name'>[]) => {
    const isSure = await askToConfirm({
      title:
        projects.length === 1
          ? t('eraseOne', 'Delete {{name}} for good?', { name: projects[0]!.name })
          : t('eraseTitle', 'Delete {{count}} projects for good?', { count: projects.length }),
      text: t('eraseText', 'Versions, comments and shared links go, too. Nobody can bring them back.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) erase.mutate(projects.map(({ id }) => id))
    return isSure
  }

  const [leaving, setLeaving] = useState<string[]>([])
  const removeInSight = async (ids: string[]) => {
    setLeaving((others) => [...others, ...ids])
    try {
      const gone = await ownChange(moveProjects(ids, 'delete'))
      await hideRecords(
        queryClient,
        projectLists,
        gone.map(({ id }) => id),
      )
      return gone
    } finally {
      setLeaving((all) => all.filter((id) => !ids.includes(id)))
    }
  }
  const remove = useRemoval({
    lists: staysInSight ? [] : projectLists,
    remove: staysInSight ? removeInSight : (ids) => ownChange(moveProjects(ids, 'delete')),
    onRemoved: (gone, asked) => {
      tellSkipped(asked, gone)
      showToast({
        title: t('binned', {
          defaultValue_one: 'Project moved to Trash',
          defaultValue_other: '{{count}} projects moved to Trash',
          count: gone.length,
        }),
        action: { label: t('common:undo', 'Undo'), onClick: () => restore.mutate(gone.map(({ id }) => id)) },
      })
    },
    refresh,
    failureTitle: t('notBinned', 'Nothing was moved to trash'),
  })

  /** Moves projects to the trash. With the project a website leaves its address, too. */
  const askToRemove = async (projects: Pick<ListedProject, 'id' | 'kind'>[]) => {
    const sites = projects.flatMap(({ id, kind }) => (kind === 'website' ? id : []))
    const read = () => queryClient.fetchQuery(onlineQuery(sites)).catch(() => perhapsOnline(sites))
    const online = sites.length > 0 ? await read() : []
    const isSure =
      online.length === 0 ||
      (await askToConfirm({
        title: t('offlineTitle', {
          defaultValue_one: 'Take the website offline?',
          defaultValue_other: 'Take {{count}} websites offline?',
          count: online.length,
        }),
        text: t('offlineText', 'Visitors cannot open a website while it is in trash.'),
        action: t('toBin', 'Move to trash'),
      }))
    if (isSure) remove.mutate(projects.map(({ id }) => id))
    return isSure
  }

  return { rename, copy, restore, askToRemove, askToErase, isLeaving: (id: string) => leaving.includes(id) }
}
