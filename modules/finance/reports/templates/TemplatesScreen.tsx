import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { FileText, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Tag } from '~/shared/ui/Tag'
import { defaultReportTemplate } from '~/modules/finance/reports/reportDocument'
import { reports } from '~/modules/finance/reports/reports'
import { ReportsLink } from '~/modules/finance/reports/ReportsLink'
import { TemplateDialog } from './TemplateDialog'
import { reportTemplatesQuery, type ReportTemplate } from './templatesData'

const newTemplate = (): ReportTemplate => ({
  id: crypto.randomUUID(),
  name: null,
  report_type: 'profit_loss',
  description: null,
  html_content: defaultReportTemplate,
  is_default: false,
})

/** How printed reports look, in place of the usual page. */
export function TemplatesScreen() {
  const { t } = useTranslation('reports')
  const queryClient = useQueryClient()
  const query = useQuery(reportTemplatesQuery(useWorkspaceId()))
  const canEdit = useModuleAccess().canAccess('finance', 'contribute')
  const [opened, setOpened] = useState<ReportTemplate>()
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('report_templates', id),
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['report-templates'] }),
    meta: { failureTitle: t('template.deleteFailed', 'The template could not be deleted') },
  })
  const askToRemove = async ({ id, name }: ReportTemplate) => {
    const isWanted = await askToConfirm({
      title: t('template.deleteTitle', 'Delete {{name}}?', { name }),
      text: t('template.deleteText', 'Reports are then printed in the usual look.'),
      action: t('common:delete', 'Delete'),
    })
    if (isWanted) remove.mutate(id)
  }
  const add = canEdit && (
    <Button variant="primary" icon={Plus} onClick={() => setOpened(newTemplate())}>
      {t('template.new', 'New template')}
    </Button>
  )
  return (
    <Page title={t('template.title', 'Report templates')} width="page" path={<ReportsLink />} actions={add}>
      <QueryView
        query={query}
        errorTitle={t('template.failed', 'The templates could not be loaded')}
        empty={
          <EmptyState
            icon={FileText}
            title={t('template.none', 'No templates yet')}
            text={t('template.use', 'Reports are printed in the usual look, with your logo and colors')}
            actions={add}
          />
        }
      >
        {(templates) => (
          <ul className="divide-y rounded-lg border bg-card">
            {templates.map((template) => {
              const { id, name, description, report_type, is_default } = template
              const label = reports.find(({ type }) => type === report_type)?.label
              const words = (
                <>
                  <span className="block truncate font-medium">{name}</span>
                  <span className="block truncate text-muted-foreground">
                    {[label ? t(label.key, label.english) : report_type, description].filter(Boolean).join(' · ')}
                  </span>
                </>
              )
              return (
                <li key={id} className="flex items-center gap-3 px-4 py-2.5 text-sm">
                  {canEdit ? (
                    <button
                      type="button"
                      className="min-w-0 flex-1 rounded-sm text-start"
                      onClick={() => setOpened(template)}
                    >
                      {words}
                    </button>
                  ) : (
                    <span className="min-w-0 flex-1">{words}</span>
                  )}
                  {is_default && <Tag color="green">{t('template.isDefault', 'Default')}</Tag>}
                  {canEdit && (
                    <IconButton
                      size="sm"
                      icon={Trash2}
                      label={t('template.delete', 'Delete {{name}}', { name })}
                      onClick={() => void askToRemove(template)}
                    />
                  )}
                </li>
              )
            })}
          </ul>
        )}
      </QueryView>
      {opened && <TemplateDialog key={opened.id} template={opened} onClose={() => setOpened(undefined)} />}
    </Page>
  )
}
