/*
 * Gives the screen the list of templates, a check of who may change one, and the mutations that
 * save, update, remove and open them. Saving and updating take the workbook open in the editor,
 * wait for its calculation, and send its content and picture to the templates API. Opening goes
 * the other way: a starter is made on the spot, a stored template is downloaded first, and both
 * end in `importAsWorkbook`. The three that change templates refresh the lists afterwards; opening
 * does not, as it only makes a workbook.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { importAsWorkbook } from '~/modules/sheets/files/takeImport'
import type { SpreadsheetData } from '~/modules/sheets/model/sheet'
import { writeStored } from '~/modules/sheets/model/storedWorkbook'
import { paintBook } from '~/modules/sheets/picture/paintBook'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Text } from '~/packages/core/text'
import { callTemplatesApi } from '~/shared/drawing/templates/callTemplatesApi'
import { showToast } from '~/shared/ui/showToast'
import { loadSheetTemplateContent, runsCatalogueQuery, type SheetTemplate, sheetTemplatesQuery } from './sheetTemplates'
import type { Starter } from './starters'

export type TemplateDetails = {
  name: string
  description: string
  category: string
  tags: string[]
  publish: boolean
  /** In the catalogue that every workspace sees. */
  isForAll?: boolean
}

/**
 * Blank fields go out as null, so a description of mere spaces is stored as none. Categories are
 * lowered so that "Finance" and "finance" are the same one.
 */
const sentDetails = ({ name, description, category, tags }: TemplateDetails) => ({
  name: name.trim(),
  description: description.trim() || null,
  category: category.trim().toLowerCase() || null,
  tags,
})

/** The templates of the workspace and of everybody, and what can be done with them. */
export function useSheetTemplates() {
  const { t } = useTranslation('sheets')
  const { book, project } = useSheetEditor()
  const userId = useUserId()
  const queryClient = useQueryClient()
  const query = useQuery(sheetTemplatesQuery(project.workspace_id, userId))
  const { data: runsCatalogue } = useQuery(runsCatalogueQuery)
  // While the answer about the catalogue is loading or has failed, `runsCatalogue` is undefined
  // and its templates count as not changeable. In the workspace only the author may change a
  // template.
  const mayChange = ({ isForAll, source, created_by }: SheetTemplate) =>
    isForAll ? runsCatalogue === true : source === 'workspace' && created_by === userId
  // Matches by the start of the key, so the lists of every workspace go stale. The promise is
  // returned, which keeps a mutation pending until the lists on screen are fetched again.
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['templates'] })

  /** The open workbook as a template holds it, with its picture. */
  const contentNow = async (): Promise<{ content: SpreadsheetData; thumbnail_data: string | null }> => {
    // Has to come first, since both the written content and the picture are taken from the
    // calculated book.
    await book.calculation.settle()
    return {
      content: writeStored(book.workbook, book.calculation, book.sheetId.get()),
      thumbnail_data: paintBook(book) || null,
    }
  }

  const save = useMutation({
    // The caller picks the id. The content is gathered only when the mutation runs, so it holds
    // the workbook as it is at that moment.
    mutationFn: async ({ id, details }: { id: string; details: TemplateDetails }) =>
      callTemplatesApi(
        'POST',
        {},
        {
          id,
          workspace_id: project.workspace_id,
          project_type: 'sheet',
          scope: details.isForAll ? 'master' : 'tenant',
          ...sentDetails(details),
          ...(await contentNow()),
          status: details.publish ? 'published' : 'draft',
        },
      ),
    onSuccess: refresh,
    onError: (error) => console.error('[save as sheet template]', error),
    meta: { failureTitle: t('sheetTemplates.save.failed', 'The template could not be saved') },
  })

  const update = useMutation({
    // An empty name keeps the old one. Without `replaces` neither content nor picture is in the
    // request, so only the details and the status are sent. The workspace is the template's own,
    // which for a catalogue template may differ from the open project's.
    mutationFn: async ({
      template,
      details,
      replaces,
    }: {
      template: SheetTemplate
      details: TemplateDetails
      replaces: boolean
    }) =>
      callTemplatesApi(
        'PUT',
        { id: template.id, workspace_id: template.workspace_id },
        {
          ...sentDetails({ ...details, name: details.name.trim() || template.name }),
          ...(replaces && (await contentNow())),
          status: details.publish ? 'published' : 'draft',
        },
      ),
    onSuccess: refresh,
    meta: { failureTitle: t('sheetTemplates.save.failed', 'The template could not be saved') },
  })

  const remove = useMutation({
    mutationFn: ({ id, workspace_id }: SheetTemplate) => callTemplatesApi('DELETE', { id, tenant_id: workspace_id }),
    onSuccess: refresh,
    meta: { failureTitle: t('sheetTemplates.removeFailed', 'The template could not be deleted') },
  })

  /** Begins a workbook of one's own; answers its id, or nothing where the template holds none. */
  const open = useMutation({
    // Resolves to undefined, without throwing, when a template has no usable content; callers have
    // to check for the id before they go to the new workbook.
    mutationFn: async ({ id, template }: { id: string; template: SheetTemplate | Starter }) => {
      // The currency of the open book is spread last in both cases, so it wins over one that the
      // template brings.
      const { currency } = book.customs
      // Only a starter has `make`, which tells the two types apart.
      if ('make' in template) {
        const say = (words: Text) => t(words.key, words.english)
        await importAsWorkbook(id, say(template.name), project, { ...template.make(say), currency })
        return id
      }
      const content = await loadSheetTemplateContent(template)
      // Loading has already logged its failure and does not throw, so the person is told here. No
      // workbook has been created by then.
      if (!content || content.sheets.length === 0) {
        showToast({
          kind: 'error',
          title: t('sheetTemplates.toast.openFailed', "Couldn't open this template"),
          text: t(
            'sheetTemplates.toast.openFailedDetail',
            'Its saved content is missing or unreadable. Try another template.',
          ),
        })
        return undefined
      }
      await importAsWorkbook(id, template.name, project, { ...content, currency }, template.id)
      return id
    },
    meta: { failureTitle: t('sheetTemplates.toast.openFailed', "Couldn't open this template") },
  })

  return { query, mayChange, save, update, remove, open }
}
