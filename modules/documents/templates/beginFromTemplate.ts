import type { QueryClient } from '@tanstack/react-query'
import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { folderToBeginIn } from '~/shared/editor/projects/folderToBeginIn'
import { saveDesign } from '~/modules/create/services/store/saveDesign'
import { openText } from '~/modules/documents/body/openText'
import { countWordsOf, writeText } from '~/modules/documents/body/writeText'
import { dressText } from '~/modules/documents/look/heldLook'
import { brandLookQuery } from '~/modules/documents/look/useBrandLook'
import { normalizePageSettings } from '~/shared/writing/document/pageSettings'
import { fixedLooks, lookAtoms } from '~/packages/core/documents/permissionPreset'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'
import { fetchTextTemplate } from './textTemplate'

type Begun = { id: string; templateId: string; workspaceId: string; queryClient: QueryClient }

/**
 * Makes a document of its own of a template, with the look of the brand where the template wants that. Asked again for the same
 * id, it is the same document. False where the template cannot be read.
 */
export async function beginFromTemplate({ id, templateId, workspaceId, queryClient }: Begun): Promise<boolean> {
  const template = await fetchTextTemplate(templateId, workspaceId)
  if (!template) return false
  const { html, restrictions, references } = template
  const name = template.name || translations.t('editor:document.untitled', 'Untitled document')
  const page_settings = normalizePageSettings(template.page_settings)
  const editor = openText(html)
  const { preset } = restrictions
  const atoms = preset === 'loose' ? [...lookAtoms] : fixedLooks(restrictions)
  if (atoms.length > 0) {
    const brand = await queryClient.ensureQueryData(brandLookQuery(workspaceId, queryClient))
    const { tr } = editor.state
    dressText(tr, 0, tr.doc.content.size, brand, atoms)
    editor.view.dispatch(tr)
  }
  const content = writeText(editor.state.doc)
  const word_count = countWordsOf(editor.state.doc)
  editor.destroy()
  const place = { workspace_id: workspaceId, folder_id: folderToBeginIn() }
  await createDesignProject({ id, name, ...place, project_type: 'document', source_template_id: templateId })
  const body = { content, page_settings, name, ...(references && { references }) }
  const stored = { id, workspace_id: workspaceId, kind: 'document', current_version: null }
  const { outcome } = await saveDesign(stored, body, { page_settings, word_count })
  if (outcome === 'failed') throw new Error('The new document could not be stored')
  showToast({ title: translations.t('editor:docEditor.created', 'Created "{{title}}"', { title: name }) })
  if (preset !== 'unrestricted') {
    const label =
      preset === 'tight'
        ? translations.t('editor:docEditor.lockedToBrand', 'locked to brand')
        : translations.t('editor:docEditor.brandDefaults', 'brand defaults')
    showToast({
      kind: 'info',
      title: translations.t('editor:docEditor.onBrandTemplateApplied', 'On-brand template applied — {{label}}.', {
        label,
      }),
    })
  }
  return true
}
