import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { FileSignature, LayoutTemplate, PencilLine, Trash2, Upload } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useNavigate, useSearchParams } from 'react-router'
import { envelopeEditorAddress, templateEnvelopeStats } from '~/modules/legal/services/signing/envelopes'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { agreementTemplatesQuery } from '~/shared/flow/agreements/useAgreementTemplates'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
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
  const { refresh } = useEnvelopes()
  const use = useMutation({
    mutationFn: (template: { id: string; name: string }) =>
      startFromTemplate({ workspaceId, id: crypto.randomUUID() }, template),
    onSuccess: (id) => {
      void refresh()
      void navigate(envelopeEditorAddress(id))
    },
    meta: { failureTitle: t('notStarted', 'The document could not be opened') },
  })
  const queryClient = useQueryClient()
  const [importId, setImportId] = useState<string>()
  const refreshTemplates = () => queryClient.invalidateQueries({ queryKey: ['agreement-templates'] })
  const askToDelete = useDeletedTemplate()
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
      path={<BackToList href={envelopeList.href} label={t('backToList', 'Back to the envelopes')} />}
    >
      <QueryView
        query={templates}
        errorTitle={t('templatesFailed', 'Templates could not be loaded')}
        empty={
          <EmptyState
            icon={LayoutTemplate}
            title={t('noTemplates', 'No agreement templates yet')}
            text={t('templatesUse', 'Agreements that you send again and again stand here')}
            actions={importButton}
          />
        }
      >
        {(rows) => (
          <ul className="divide-y">
            {rows.map((template) => {
              const { total, completed, inFlight, successRate } = templateEnvelopeStats(envelopes, template.id)
              const isHighlighted = template.id === address.get('highlight')
              return (
                <li
                  key={template.id}
                  ref={(row) => {
                    if (isHighlighted) row?.scrollIntoView({ block: 'nearest' })
                  }}
                  className={classes(
                    'flex flex-wrap items-center gap-x-4 gap-y-2 px-3 py-3 text-sm',
                    isHighlighted && 'bg-primary-soft',
                  )}
                >
                  <FileSignature size={18} className="shrink-0 text-muted-foreground" aria-hidden />
                  <span className="min-w-40 flex-1">
                    {canSend ? (
                      <Link to={templateEditorAddress(template.id)} className="block font-medium hover:underline">
                        {template.name}
                      </Link>
                    ) : (
                      <span className="block font-medium">{template.name}</span>
                    )}
                    {template.description && <span className="text-muted-foreground">{template.description}</span>}
                  </span>
                  <StatusBadge status={template.status ?? 'draft'} />
                  <span className="tnum text-xs text-muted-foreground md:w-56">
                    {total === 0
                      ? t('neverUsed', 'Not used yet')
                      : t('templateStats', '{{completed}} signed{{share}}, {{waiting}} waiting', {
                          completed,
                          waiting: inFlight,
                          share: successRate === null ? '' : ` (${successRate}%)`,
                        })}
                  </span>
                  {canSend && (
                    <span className="ms-auto flex items-center gap-1">
                      <Button
                        size="sm"
                        loading={use.isPending && use.variables.id === template.id}
                        onClick={() => use.mutate(template)}
                      >
                        {t('useTemplate', 'Use')}
                      </Button>
                      <MoreMenu
                        size="sm"
                        label={t('templateActions', 'Actions for {{name}}', { name: template.name })}
                        entries={[
                          {
                            label: t('editTemplate', 'Edit text, signers and fields'),
                            icon: PencilLine,
                            href: templateEditorAddress(template.id),
                          },
                          'line',
                          {
                            label: t('common:delete', 'Delete'),
                            icon: Trash2,
                            danger: true,
                            onSelect: () => void askToDelete(template),
                          },
                        ]}
                      />
                    </span>
                  )}
                </li>
              )
            })}
          </ul>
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
