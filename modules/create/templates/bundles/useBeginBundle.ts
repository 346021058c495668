import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { invalidateProjectQueries } from '~/modules/create/services/projectChanges'
import { templateBeginning } from '~/modules/create/services/templates/templateBeginning'
import { makeFolder } from '~/modules/create/templates/makeFolder'
import { folderQueries } from '~/modules/files/services/foldersData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { mostInBundle, type TemplateBundle } from './templateBundle'

type Place = { workspaceId: string; folderId: string; language: string }

async function beginDesign({ workspaceId, folderId, language }: Place, id: string, templateId: string): Promise<void> {
  const begun = await templateBeginning(templateId, language)
  const [first] = begun?.pages ?? []
  if (!begun || !first) throw new Error(`The template ${templateId} cannot be read`)
  const { name = first.name, workspaceId: _, ...content } = begun
  const { width, height } = first
  await createDesignProject({ id, name, workspace_id: workspaceId, folder_id: folderId, ...content, width, height })
}

/** Begins a design with each template of a bundle, in a folder of their own, and goes there. */
export function useBeginBundle({ name, templates }: TemplateBundle) {
  const { t, i18n } = useTranslation('studio')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  // After a failure the same folder gets what it lacks.
  const [folderId] = useState(() => crypto.randomUUID())
  const [ids] = useState(() => Array.from({ length: mostInBundle }, () => crypto.randomUUID()))
  return useMutation({
    mutationFn: async () => {
      const place = { workspaceId, folderId, language: i18n.language }
      await makeFolder(place, name)
      await Promise.all(templates.map(({ id }, at) => beginDesign(place, ids[at]!, id)))
    },
    onSuccess: () => void navigate(`/create/projects?folder=${folderId}`),
    onSettled: () => {
      invalidateProjectQueries(queryClient)
      for (const key of folderQueries) void queryClient.invalidateQueries({ queryKey: [key] })
    },
    meta: { failureTitle: t('bundles.failed', 'Some of the designs could not be started') },
  })
}
