import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { cssOfPage } from '~/shared/builder/pages/builtPages'
import { deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { ErrorState } from '~/shared/ui/ErrorState'
import { MailTemplateTile } from './MailTemplateTile'
import { mailOfTemplate, type OfferedMail, ownMailTemplatesQuery } from './ownTemplatesData'

type Props = { coming: string | undefined; onChoose: (mail: OfferedMail) => void }

/** The newsletters that people of the workspace have kept as templates. */
export function OwnTemplates({ coming, onChoose }: Props) {
  const { t } = useTranslation('newsletter')
  const query = useQuery(ownMailTemplatesQuery(useWorkspaceId()))
  if (query.isError)
    return (
      <ErrorState
        size="inline"
        title={t('templates.ownFailed', 'Your own templates could not be loaded')}
        onRetry={() => void query.refetch()}
      />
    )
  if (!query.data?.length) return null
  return (
    <ul className="grid grid-cols-2 gap-x-2.5 gap-y-4 pb-5">
      {query.data.map((template) => (
        <OwnTemplate key={template.id} {...{ template, coming, onChoose }} />
      ))}
    </ul>
  )
}

function OwnTemplate({
  template,
  coming,
  onChoose,
}: Props & { template: AnswerOf<typeof ownMailTemplatesQuery>[number] }) {
  const { t } = useTranslation('newsletter')
  const queryClient = useQueryClient()
  const { canAccess } = useModuleAccess()
  const { id, name, parsed_data } = template
  const mail = mailOfTemplate(parsed_data)
  const [page] = mail.pages
  const removal = useMutation({
    mutationFn: () => deleteRow('design_templates', id),
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['templates'] }),
    meta: { failureTitle: t('templates.notDeleted', 'The template could not be deleted') },
  })
  const remove = async () => {
    const isSure = await askToConfirm({
      title: t('templates.deleteTitle', 'Delete “{{name}}”?', { name }),
      text: t('templates.deleteText', 'Newsletters that were made from it stay as they are.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) removal.mutate()
  }
  if (!page) return null
  return (
    <MailTemplateTile
      name={name}
      note={t('newsletterTemplatesPanel.savedTemplate', 'Saved template')}
      html={page.html}
      css={cssOfPage(mail, page)}
      isComing={coming === id || removal.isPending}
      onChoose={() => onChoose({ id, make: (pageId) => ({ ...mail, pages: [{ ...page, id: pageId }] }) })}
      entries={
        canAccess('create', 'contribute')
          ? [{ label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void remove() }]
          : []
      }
    />
  )
}
