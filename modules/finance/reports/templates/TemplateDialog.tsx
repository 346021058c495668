import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useDeferredValue, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { Select } from '~/shared/ui/Select'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { writeDay } from '~/shared/ui/days'
import { buildReportPlaceholders, renderReportDocument } from '~/modules/finance/reports/reportDocument'
import { reports } from '~/modules/finance/reports/reports'
import type { ReportDocumentContent } from '~/modules/finance/reports/printedSheets'
import { useReportIssuer } from '~/modules/finance/reports/usePrintReport'
import { saveReportTemplate, type ReportTemplate } from './templatesData'

/** How a report looks on paper, written as markup beside what comes of it. */
export function TemplateDialog({ template, onClose }: { template: ReportTemplate; onClose: () => void }) {
  const { t, i18n } = useTranslation('reports')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const today = writeDay(useToday(), i18n.language)
  const issuer = useReportIssuer()(null)
  const markup = useRef<HTMLTextAreaElement>(null)
  const form = useForm(
    {
      ...template,
      name: template.name ?? '',
      description: template.description ?? '',
      html: template.html_content ?? '',
    },
    ({ name, html }) => ({
      name: !name.trim() && t('reportTemplates.nameRequired', 'Template name is required'),
      html: !html.trim() && t('reportTemplates.htmlRequired', 'Template content is required'),
    }),
  )
  const { values, field } = form
  const isNew = !template.name
  const save = useMutation({
    mutationFn: () => {
      const { html, description, name, id, report_type, is_default } = values
      const row = { id, report_type, is_default, name: name.trim(), description: description.trim() || null }
      return saveReportTemplate(workspaceId, { ...row, html_content: html })
    },
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['report-templates'] })
      onClose()
    },
    meta: {
      failureTitle: isNew
        ? t('template.createFailed', 'The template could not be created')
        : t('template.updateFailed', 'The template could not be changed'),
    },
  })
  const report = reports.find(({ type }) => type === values.report_type)
  const example: ReportDocumentContent = {
    title: report ? t(report.label.key, report.label.english) : values.name,
    period: t('template.examplePeriod', 'January to March'),
    columns: [
      { key: 'name', label: t('template.exampleName', 'Account') },
      { key: 'amount', label: t('finance:amount', 'Amount'), align: 'right' },
    ],
    rows: [
      { name: t('template.exampleSales', 'Sales'), amount: (12_400).toLocaleString(i18n.language) },
      { name: t('template.exampleCosts', 'Costs'), amount: (-7100).toLocaleString(i18n.language) },
    ],
    totals: [
      { label: t('template.exampleResult', 'Result'), value: (5300).toLocaleString(i18n.language), emphasis: true },
    ],
    notes: t('template.exampleNotes', 'This document is system-generated. Verify all figures before relying on them.'),
  }
  const html = useDeferredValue(values.html)
  const names = Object.keys(buildReportPlaceholders(example, issuer, today))
  const insert = (name: string) => {
    const { selectionStart: from, selectionEnd: to } = markup.current ?? { selectionStart: 0, selectionEnd: 0 }
    form.change(({ html: before }) => ({ html: `${before.slice(0, from)}{{${name}}}${before.slice(to)}` }))
  }
  return (
    <Dialog
      size="xl"
      title={isNew ? t('template.new', 'New template') : t('template.edit', 'Edit template')}
      action={{ label: t('save', 'Save'), loading: save.isPending, onClick: () => form.check() && save.mutate() }}
      onClose={onClose}
    >
      <div className="grid gap-5 md:grid-cols-2">
        <div className="grid content-start gap-4">
          <TextField {...field('name')} required label={t('name', 'Name')} />
          <Select
            {...field('report_type')}
            label={t('report', 'Report')}
            options={reports.map(({ type, label }) => ({ value: type, label: t(label.key, label.english) }))}
          />
          <TextField {...field('description')} label={t('template.description', 'Description')} />
          <Textarea
            {...field('html')}
            ref={markup}
            required
            rows={10}
            label={t('template.content', 'Content, as HTML')}
            spellCheck={false}
            dir="ltr"
          />
          <div>
            <DropdownMenu
              align="start"
              trigger={<Button size="sm">{t('template.insert', 'Insert a field')}</Button>}
              entries={names.map((name) => ({ label: name, onSelect: () => insert(name) }))}
            />
          </div>
          <Checkbox
            {...field('is_default')}
            // Another one takes its place by being marked.
            disabled={template.is_default && values.report_type === template.report_type}
            label={t('template.default', 'Use it whenever this report is printed')}
          />
        </div>
        <iframe
          title={t('template.preview', 'Preview')}
          sandbox=""
          srcDoc={renderReportDocument(example, issuer, today, html)}
          className="h-[60dvh] w-full rounded-md border bg-white max-md:h-80"
        />
      </div>
    </Dialog>
  )
}
