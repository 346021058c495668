import { useIsMutating, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ProposalForm } from '~/modules/growth/proposals/proposals'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { documentTypes, isDocumentType, resolveDocumentType } from '~/shared/documents/documentTypes'
import { byRelevance } from '~/shared/documents/templateRelevance'
import { isUsable, templateHtmlQuery, templatesQuery } from '~/shared/documents/templatesData'
import { Select } from '~/shared/ui/Select'
import { templateItemsQuery } from './templateItems'

type Props = {
  templateId: string | null
  onChange: (part: Pick<ProposalForm, 'templateId' | 'html'> & Partial<ProposalForm>, name: string) => void
}

const offered = new Set(['proposal', 'quote', 'estimate', 'order_form', 'agreement', 'contract'])
const usual = 'usual'
const mutationKey = ['choose-template']

/** Whoever begins a document waits until the page of its template is there. */
export const useIsChoosingTemplate = () => useIsMutating({ mutationKey }) > 0

/** With which template a document begins. Drafts are not offered. */
export function TemplateField({ templateId, onChange }: Props) {
  const { t } = useTranslation('proposals')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { data: templates = [] } = useQuery(templatesQuery(workspaceId))
  const options = templates.filter(isUsable).flatMap((template) => {
    const type = resolveDocumentType(template)
    if (!isDocumentType(type) || !offered.has(type)) return []
    const { label } = documentTypes[type]
    return [{ value: template.id, label: template.name, note: t(label.key, label.english), type }]
  })
  const order = [...offered]
  const sorted = options.toSorted((one, other) => order.indexOf(one.type) - order.indexOf(other.type))
  const { fitting, others } = byRelevance('quote', sorted, ({ label, type }) => ({ name: label, category: type }))
  const choose = useMutation({
    mutationKey,
    // One after the other: what was chosen last holds, however long each takes.
    scope: { id: 'choose-template' },
    mutationFn: async (id: string) => {
      const chosen = options.find(({ value }) => value === id)
      if (!chosen) return { part: { templateId: null, html: null }, name: '' }
      const [html, items] = await Promise.all([
        queryClient.fetchQuery(templateHtmlQuery(workspaceId, id)),
        queryClient.fetchQuery(templateItemsQuery(workspaceId, id)),
      ])
      return { part: { templateId: id, html, ...(items.length > 0 && { items }) }, name: chosen.label }
    },
    onSuccess: ({ part, name }) => onChange(part, name),
    meta: { failureTitle: t('templateFailed', 'This template could not be loaded') },
  })
  return (
    <Select
      label={t('template', 'Template')}
      options={[{ value: usual, label: t('usualTemplate', 'Usual style') }, ...fitting, ...others]}
      value={choose.isPending ? choose.variables : (templateId ?? usual)}
      onChange={(id) => choose.mutate(id)}
    />
  )
}
