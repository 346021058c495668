import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { DocumentRecords } from '~/shared/documents/documentValues'
import { isDocumentType, resolveDocumentType } from '~/shared/documents/documentTypes'
import { wholeTemplateQuery } from '~/shared/documents/templateChanges'
import { QueryView } from '~/shared/ui/QueryView'
import { WindowDialog } from '~/shared/ui/WindowDialog'
import { StartingPoints } from './StartingPoints'
import { TemplateForm } from './TemplateForm'
import { useBegunTemplate } from './useBegunTemplate'
import type { TemplateBeginning } from './useTemplateDraft'

type Props = {
  /** Which one is changed; without one a template is made. */
  id?: string
  /** Of a real document, to fill the preview. */
  records: DocumentRecords | undefined
  /** Where somebody tries things out, new ones are drafts. */
  startsAs: 'draft' | 'published'
  onClose: () => void
}

/** Makes the template of a business document, or changes one. */
export function TemplateDialog({ id, records, startsAs, onClose }: Props) {
  const { t } = useTranslation('papers')
  const [beginning, setBeginning] = useState<TemplateBeginning>()
  const begin = useBegunTemplate()
  const [isLeaving, setLeaving] = useState(false)
  const [isChanged, setChanged] = useState(false)
  const query = useQuery({ ...wholeTemplateQuery(useWorkspaceId(), id ?? ''), enabled: id !== undefined, staleTime: 0 })
  // What a colleague saves meanwhile does not change the text under one's hands.
  const [opened, setOpened] = useState<typeof query.data>()
  if (query.data && !opened && !query.isFetching) setOpened(query.data)
  const form = { records, startsAs, isLeaving, onStay: () => setLeaving(false), onChanged: setChanged, onClose }
  const type = opened ? resolveDocumentType(opened) : undefined
  return (
    <WindowDialog
      title={id ? t('editTemplate', 'Edit template') : t('newTemplate', 'New template')}
      onClose={() => (isChanged ? setLeaving(!isLeaving) : onClose())}
    >
      {id && !opened && (
        <div className="p-6">
          <QueryView query={query} errorTitle={t('templateFailed', 'This template could not be loaded')}>
            {() => null}
          </QueryView>
        </div>
      )}
      {opened && (
        <TemplateForm
          {...form}
          template={opened}
          beginning={{
            name: opened.name,
            description: opened.description ?? '',
            type: isDocumentType(type) ? type : 'proposal',
            html: opened.html_content ?? '',
          }}
        />
      )}
      {!id && !beginning && (
        <StartingPoints
          records={records}
          isBusy={begin.isPending || begin.isSuccess}
          onChoose={begin.mutate}
          onWrite={setBeginning}
        />
      )}
      {!id && beginning && <TemplateForm {...form} beginning={beginning} />}
    </WindowDialog>
  )
}
