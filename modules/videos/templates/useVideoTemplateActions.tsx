/*
 * Supplies a template's menu, a way to begin a film from it, and the rename dialog. Beginning a
 * film goes through filmOfTemplate, which builds it from a built-in template or from one read by
 * id, and then opens the address it gets back. The other changes run as mutations that invalidate
 * the cached template lists when they succeed. Editing is no mutation: it saves the open work and
 * moves to the editor with the template's id in the address. The caller has to render the returned
 * dialog, or choosing to rename shows nothing.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Copy, LayoutTemplate, Lock, Pencil, Send, SquarePen, Trash2, Undo2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useNavigate } from 'react-router'
import { RenameDialog } from '~/modules/create/services/projects/RenameDialog'
import type { VideoProject } from '~/modules/videos/model/film'
import { effectivePermission } from '~/packages/core/templates/rules/filmRules'
import { beginFilm } from '~/modules/videos/starting/beginFilm'
import { saveOpenWork } from '~/packages/core/boot/openWork'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { callFunction } from '~/packages/db/callFunction'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { builtInOf, resolveBuiltInTemplate, type VideoTemplate } from './videoTemplates'
import { deleteVideoTemplate, openVideoTemplate } from './videoTemplatesData'

/** Films and pictures that may be replaced wait for one's own. */
function withSlots(film: VideoProject, restrictions?: Parameters<typeof effectivePermission>[0]): VideoProject {
  // Tracks and marked clips are copied, so the film that was passed in stays unchanged. Without
  // restrictions each video and image clip becomes a slot; with them, those for which
  // 'replaceMedia' is granted. Other clips go through as they are.
  const tracks = film.tracks.map((track) => ({
    ...track,
    clips: track.clips.map((clip) => {
      const isSeen = clip.type === 'video' || clip.type === 'image'
      const isFree = !restrictions || effectivePermission(restrictions, clip, 'replaceMedia')
      return isSeen && isFree ? { ...clip, isSlot: true } : clip
    }),
  }))
  return { ...film, tracks }
}

/**
 * Gives the address of the new film, to which the begin mutation then navigates.
 */
async function filmOfTemplate(template: VideoTemplate): Promise<string> {
  // Built-in templates have ids such as "local-3" and no row to read. If the prefix is absent or
  // no built-in is found, the template is read by its id instead.
  const builtIn = template.id.startsWith('local-') && builtInOf(template)
  if (builtIn) return beginFilm((await resolveBuiltInTemplate(builtIn)).project)
  const { project, name, restrictions } = await openVideoTemplate(template.id)
  const film = { ...withSlots(project, restrictions), name }
  // The template's id and restrictions go along with the film, so that beginFilm receives where it
  // came from and what may be changed.
  return beginFilm(film, { source_template_id: template.id, restrictions })
}

/** What can be done with a template, and the dialogs for it. */
export function useVideoTemplateActions(): {
  menuOf: (template: VideoTemplate) => MenuEntry[]
  use: (template: VideoTemplate) => void
  /** The template from which a film is being begun. */
  busyId?: string
  dialog: ReactNode
} {
  const { t } = useTranslation('videos')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const canManage = useModuleAccess().canAccess('create', 'contribute')
  // The template whose rename dialog is open; undefined keeps the dialog closed.
  const [renamed, setRenamed] = useState<VideoTemplate>()
  // React Query matches keys by their beginning, so ['templates'] reaches the lists of both tabs
  // and of any workspace.
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['templates'] })
  const failureTitle = t('templates.failedToUpdateTemplate', 'Failed to update template')

  // The 'always' network mode lets this run even when the browser reports no connection. A
  // built-in template can still be resolved then, because its clips fall back to their own sources
  // when no stock film is found.
  const begin = useMutation({
    mutationFn: filmOfTemplate,
    onSuccess: (address) => void navigate(address),
    networkMode: 'always',
    meta: { failureTitle: t('templates.failedToOpenTemplate', 'Failed to open template') },
  })
  const toggle = useMutation({
    // Sends the opposite of the present state: a draft gives publish true, a published template
    // gives false.
    mutationFn: ({ id, status }: VideoTemplate) => callFunction('save-template', { id, publish: status === 'draft' }),
    // The status here is that of the card as it was clicked, before the change, so 'draft' means
    // that it has just been published.
    onSuccess: (_, { status }) => {
      const title =
        status === 'draft'
          ? t('templates.templatePublished', 'Template published')
          : t('templates.templateUnpublished', 'Template moved to draft')
      showToast({ title })
      // Returning the promise keeps the mutation pending until the active lists have been fetched
      // again.
      return refresh()
    },
    meta: { failureTitle },
  })
  const rename = useMutation({
    mutationFn: ({ id, name }: { id: string; name: string }) => callFunction('save-template', { id, name }),
    onSuccess: refresh,
    meta: { failureTitle },
  })
  const duplicate = useMutation({
    mutationFn: ({ id, name, description, category, tags }: VideoTemplate) => {
      const copied = `${name} ${t('templates.copySuffix', '(copy)')}`
      const details = { name: copied, description, category, tags }
      // The copy gets a fresh id, while design_id names the template it is taken from.
      return callFunction('save-template', { id: crypto.randomUUID(), design_id: id, ...details })
    },
    onSuccess: () => {
      showToast({ title: t('templates.templateDuplicated', 'Template duplicated') })
      return refresh()
    },
    meta: { failureTitle },
  })
  const remove = useMutation({
    mutationFn: deleteVideoTemplate,
    onSuccess: refresh,
    meta: { failureTitle: t('templates.failedToDelete', 'Failed to delete template') },
  })
  const askToRemove = async (template: VideoTemplate) => {
    const isAgreed = await askToConfirm({
      title: t('templates.deleteTitle', 'Delete “{{name}}”?', { name: template.name }),
      text: t('templates.deleteText', 'It is moved to trash. Videos that were made from it stay as they are.'),
      action: t('templates.deleteTemplate', 'Delete template'),
    })
    if (isAgreed) remove.mutate(template)
  }
  const edit = async ({ id, workspace_id }: VideoTemplate, panel?: string) => {
    // Leaving has to wait for the save, but a failed save is swallowed and doesn't keep one from
    // the editor.
    await saveOpenWork().catch(() => undefined)
    // Absent or empty values add no key. Template 7 of workspace 3 with the restrictions panel
    // gives "template=7&wsid=3&panel=restrictions".
    const query = { template: id, ...(workspace_id && { wsid: workspace_id }), ...(panel && { panel }) }
    void navigate(`/create/video-editor/editor?${new URLSearchParams(query)}`)
  }

  return {
    use: begin.mutate,
    busyId: begin.isPending ? begin.variables.id : undefined,
    menuOf(template) {
      const isPublished = template.status === 'published'
      const use = {
        label: t('templates.useTemplate', 'Use template'),
        icon: LayoutTemplate,
        onSelect: () => begin.mutate(template),
      }
      // Catalogue and built-in templates carry no workspace_id, so they can be used but not
      // managed here, whatever rights one has.
      if (!canManage || !template.workspace_id) return [use]
      return [
        use,
        {
          label: t('templates.editTemplate', 'Edit template'),
          icon: SquarePen,
          onSelect: () => void edit(template),
        },
        {
          label: t('templates.editPermissions', 'Edit permissions'),
          icon: Lock,
          onSelect: () => void edit(template, 'restrictions'),
        },
        { label: t('templates.rename', 'Rename'), icon: Pencil, onSelect: () => setRenamed(template) },
        'line',
        {
          label: isPublished ? t('templates.unpublish', 'Move to draft') : t('templates.publish', 'Publish'),
          icon: isPublished ? Undo2 : Send,
          onSelect: () => toggle.mutate(template),
        },
        { label: t('templates.duplicate', 'Duplicate'), icon: Copy, onSelect: () => duplicate.mutate(template) },
        'line',
        {
          label: t('templates.deleteTemplate', 'Delete template'),
          icon: Trash2,
          danger: true,
          onSelect: () => void askToRemove(template),
        },
      ]
    },
    dialog: renamed && (
      <RenameDialog
        name={renamed.name}
        onRename={(name) => rename.mutate({ id: renamed.id, name })}
        onClose={() => setRenamed(undefined)}
      />
    ),
  }
}
