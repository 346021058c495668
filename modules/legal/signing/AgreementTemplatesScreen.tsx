import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { FileSignature, LayoutTemplate, PencilLine, Trash2, Upload } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useNavigate, useSearchParams } from 'react-router'
import { envelopeEditorAddress, templateEnvelopeStats } from '~/modules/legal/services/signing/envelopes'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { agreementTemplatesQuery } from '~/shared/flow/agreements/useAgreementTemplates'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { envelopeList } from './envelopeList'
import { templateEnvelopesQuery } from './envelopesData'
import { startFromTemplate } from './startEnvelope'
import { deleteAgreementTemplate } from './templates/agreementTemplates'
import { importAgreement } from './templates/importAgreement'
import { useEnvelopes } from './useEnvelopes'
import { useSigningRights } from './useSigningRights'

const TemplateImportDialog = promptPart(() =>
  import('./templates/TemplateImportDialog').then((file) => file.TemplateImportDialog),
)

const templateEditorAddress = (id: string) => `/ops/autosign/envelope-editor?template=${id}`

/** The agreements that can be sent again and again, and how those that were made from them have ended. */
export function AgreementTemplatesScreen() {
  const { t } = useTranslation('esignature')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const [address] = useSearchParams()
  const templates = useQuery(agreementTemplatesQuery(workspaceId))
  const { data: envelopes = [] } = useQuery(templateEnvelopesQuery(workspaceId))
  const { canSend } = useSigningRights()
  const queryClient = useQueryClient()
  const [importId, setImportId] = useState(() => (address.has('new') ? crypto.randomUUID() : undefined))
  const refreshTemplates = () => queryClient.invalidateQueries({ queryKey: ['agreement-templates'] })
  const importButton = canSend && (
    <Button variant="primary" icon={Upload} onClick={() => setImportId(crypto.randomUUID())}>
      {t('importAgreement', 'Import')}
    </Button>
  )
  return (
    <Page
      title={t('templates', 'Agreement templates')}
      actions={importButton}
      ground="sheet"
      scrolls={false}
      path={<BackToList href={envelopeList.href} label={t('backToList', 'Back to the envelopes')} />}
    >
      <QueryView
        query={templates}
        errorTitle={t('templatesFailed', 'Templates could not be loaded')}
        empty={
          <EmptyState
            icon={LayoutTemplate}
            title={t('noTemplates', 'No agreement templates yet')}
            text={t('templatesUse', 'Agreements that you send again and again appear here')}
            actions={importButton}
          />
        }
      >
        {(rows) => (
          <TemplateTable templates={rows} envelopes={envelopes} highlighted={address.get('highlight') ?? undefined} />
        )}
      </QueryView>
      {importId && (
        <TemplateImportDialog
          onImport={(wish) => importAgreement({ workspaceId, id: importId }, wish)}
          onImported={() => {
            void refreshTemplates()
            setImportId(undefined)
            void navigate(`${address.has('tab') ? '?tab=templates&' : '?'}highlight=${importId}`, { replace: true })
            showToast({
              title: t('imported', 'The agreement is ready to send'),
              action: {
                label: t('placeFields', 'Place fields'),
                onClick: () => void navigate(templateEditorAddress(importId)),
              },
            })
          }}
          onClose={() => setImportId(undefined)}
        />
      )}
    </Page>
  )
}

type Template = AnswerOf<typeof agreementTemplatesQuery>[number]
type TableProps = {
  templates: Template[]
  envelopes: AnswerOf<typeof templateEnvelopesQuery>
  /** The one that was just brought in. */
  highlighted?: string
}

function TemplateTable({ templates, envelopes, highlighted }: TableProps) {
  const { t, i18n } = useTranslation('esignature')
  const { canSend } = useSigningRights()
  const use = useNewEnvelope()
  const askToDelete = useDeletedTemplate()
  const rows = templates.map((template) => ({ ...template, ...templateEnvelopeStats(envelopes, template.id) }))
  type Row = (typeof rows)[number]
  const count = (value: number) => value > 0 && value.toLocaleString(i18n.language)
  const badge = ({ status }: Row) => <StatusBadge status={status ?? 'draft'} />
  const icon = ({ id }: Row) => (
    <span ref={(mark) => (id === highlighted ? mark?.scrollIntoView({ block: 'nearest' }) : undefined)}>
      <FileSignature size={18} className="shrink-0 text-muted-foreground" aria-hidden />
    </span>
  )
  const startButton = (template: Row) => (
    <Button size="sm" loading={use.isPending && use.variables.id === template.id} onClick={() => use.mutate(template)}>
      {t('useTemplate', 'Use')}
    </Button>
  )
  const menuOf = (template: Row): MenuEntry[] => [
    {
      label: t('editTemplate', 'Edit text, signers and fields'),
      icon: PencilLine,
      href: templateEditorAddress(template.id),
    },
    'line',
    { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void askToDelete(template) },
  ]
  const columns: TableColumn<Row>[] = [
    {
      id: 'name',
      label: t('common:column.name', 'Name'),
      width: 220,
      grow: 2,
      sortBy: ({ name }) => name,
      cell: (template) => (
        <span className="flex min-w-0 items-center gap-2.5 font-medium">
          {icon(template)}
          {canSend ? (
            <Link to={templateEditorAddress(template.id)} className="ring-inset-focus truncate">
              {template.name}
            </Link>
          ) : (
            <span className="truncate">{template.name}</span>
          )}
        </span>
      ),
    },
    {
      id: 'status',
      label: t('common:column.status', 'Status'),
      width: 110,
      stays: true,
      sortBy: ({ status }) => status,
      cell: badge,
    },
    {
      id: 'used',
      label: t('templateUsed', 'Used'),
      width: 80,
      isEnd: true,
      sortBy: ({ total }) => total,
      cell: ({ total }) => count(total),
    },
    {
      id: 'waiting',
      label: t('templateWaiting', 'Waiting'),
      width: 90,
      isEnd: true,
      sortBy: ({ inFlight }) => inFlight,
      cell: ({ inFlight }) => count(inFlight),
    },
    {
      id: 'signed',
      label: t('templateSigned', 'Signed'),
      width: 110,
      isEnd: true,
      sortBy: ({ completed }) => completed,
      cell: ({ completed, successRate }) =>
        successRate !== null &&
        `${completed.toLocaleString(i18n.language)} (${(successRate / 100).toLocaleString(i18n.language, { style: 'percent' })})`,
    },
    {
      id: 'description',
      label: t('common:column.description', 'Description'),
      width: 200,
      grow: 2,
      cell: ({ description }) => description,
    },
  ]
  return (
    <DataTable
      label={t('templates', 'Agreement templates')}
      rows={rows}
      nameOf={({ name }) => name}
      openId={highlighted}
      menuOf={canSend ? menuOf : undefined}
      columns={
        canSend
          ? [...columns, { id: 'use', label: '', width: 110, grow: 0, stays: true, isEnd: true, cell: startButton }]
          : columns
      }
      listRow={(template) => ({
        href: canSend ? templateEditorAddress(template.id) : undefined,
        mark: icon(template),
        title: template.name,
        detail:
          template.total === 0
            ? t('neverUsed', 'Not used yet')
            : t('templateStats', '{{completed}} signed{{share}}, {{waiting}} waiting', {
                completed: template.completed,
                waiting: template.inFlight,
                share: template.successRate === null ? '' : ` (${template.successRate}%)`,
              }),
        badge: template.status !== 'published' && badge(template),
        menu: canSend && (
          <span className="flex items-center gap-1">
            {startButton(template)}
            <MoreMenu size="sm" name={template.name} entries={menuOf(template)} />
          </span>
        ),
      })}
    />
  )
}

/** Begins an agreement from a template, and opens it. */
function useNewEnvelope() {
  const { t } = useTranslation('esignature')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const { refresh } = useEnvelopes()
  return useMutation({
    mutationFn: (template: { id: string; name: string }) =>
      startFromTemplate({ workspaceId, id: crypto.randomUUID() }, template),
    onSuccess: (id) => {
      void refresh()
      void navigate(envelopeEditorAddress(id))
    },
    meta: { failureTitle: t('notStarted', 'The document could not be opened') },
  })
}

/** Asks, then deletes a template. */
function useDeletedTemplate() {
  const { t } = useTranslation('esignature')
  const queryClient = useQueryClient()
  const remove = useMutation({
    mutationFn: deleteAgreementTemplate,
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['agreement-templates'] }),
    meta: { failureTitle: t('templateNotDeleted', 'The template could not be deleted') },
  })
  return async ({ id, name }: { id: string; name: string }) => {
    const isSure = await askToConfirm({
      title: t('deleteOne', 'Delete “{{name}}”?', { name }),
      text: t('deleteTemplateText', 'Envelopes that were made from it stay as they are.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    if (isSure) remove.mutate(id)
  }
}
