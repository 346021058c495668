import { useQuery } from '@tanstack/react-query'
import { FileSignature, LayoutTemplate, Plus, Send, Trash2, Users } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { envelopeAddress, isRecalled } from '~/modules/legal/services/signing/envelopes'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Day } from '~/shared/ui/Day'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { StatePills } from '~/shared/records/states'
import { useRecordList } from '~/shared/records/useRecordList'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { SideButton } from '~/shared/ui/SideButton'
import { Page } from '~/shared/ui/Page'
import { EnvelopeBadge } from './EnvelopeBadge'
import { envelopeColumns } from './envelopeColumns'
import { allEnvelopes, envelopeGroups, envelopeList, type EnvelopeGroup } from './envelopeList'
import { envelopeCountsQuery, envelopesPageQuery, pageSize } from './envelopesData'
import { SigningSettingsLink } from '~/modules/legal/services/signing/SigningSettingsLink'
import { SigningTabs } from '~/modules/legal/services/signing/SigningTabs'
import { MySignings } from '~/modules/legal/services/signing/MySignings'
import { NewEnvelopeDialog } from './NewEnvelopeDialog'
import { SendEnvelopeDialog } from './sending/SendEnvelopeDialog'
import { SignerFaces } from './SignerFaces'
import { useEnvelopes } from './useEnvelopes'
import { useSigningRights } from './useSigningRights'

/** What was sent to be signed, and what the person signs themselves. */
export function EnvelopesScreen() {
  const { t } = useTranslation('esignature')
  const { canView } = useSigningRights()
  if (canView) return <SentEnvelopes />
  return (
    <Page title={t('nav:sign', 'Sign')} ground="sheet" scrolls={false}>
      <MySignings
        className="mx-4 md:mx-6"
        empty={
          <EmptyState
            icon={FileSignature}
            title={t('nothingForYou', 'Nothing is waiting for your signature')}
            text={t('nothingForYouText', 'What others ask you to sign appears here')}
          />
        }
      />
    </Page>
  )
}

function SentEnvelopes() {
  const { t } = useTranslation('esignature')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const control = useRecordList(envelopeList)
  const { state, setFilter, openNew, closeNew, newWith } = control
  const page = useQuery(envelopesPageQuery(workspaceId, state))
  const { data: counts } = useQuery(envelopeCountsQuery(workspaceId))
  const { askToDelete } = useEnvelopes()
  const { canSend } = useSigningRights()
  const [sending, setSending] = useState<string>()

  const newEnvelope = canSend && (
    <HeaderButton icon={Plus} label={t('nav:newEnvelope', 'New Envelope')} onClick={() => openNew()} />
  )
  return (
    <Page
      title={t('nav:sign', 'Sign')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          {canSend && (
            <>
              <SideButton
                variant="ghost"
                icon={LayoutTemplate}
                label={t('templatesShort', 'Templates')}
                onClick={() => void navigate('/ops/documents?tab=templates')}
              />
              <SideButton
                variant="ghost"
                icon={Users}
                label={t('distribute', 'Distribute')}
                onClick={() => void navigate('/ops/autosign/distribute')}
              />
            </>
          )}
          <SigningSettingsLink />
          {newEnvelope}
        </>
      }
    >
      <MySignings className="mx-4 mb-4 md:mx-6" />
      <SigningTabs value="envelopes" />
      <div className="h-3 shrink-0" />
      <StatePills
        states={envelopeGroups}
        all={allEnvelopes}
        value={(state.filters.state?.[0] ?? 'all') as 'all' | EnvelopeGroup}
        onChange={(next) => setFilter('state', next === 'all' ? [] : [next])}
        counts={counts}
      />
      <ListBar
        control={control}
        searchLabel={t('search', 'Search envelopes')}
        columns={envelopeColumns}
        without={['state']}
      />
      <RecordTable
        control={control}
        query={page}
        columns={envelopeColumns}
        pageSize={pageSize}
        label={t('nav:sign', 'Sign')}
        nameOf={(envelope) => envelope.name}
        listRow={({ id, name, signers, status, sent_at, scheduled_send_at }) => ({
          href: envelopeAddress(id),
          mark: <FileSignature size={20} className="text-muted-foreground" aria-hidden />,
          title: name,
          detail: (
            <span className="flex items-center gap-2">
              <SignerFaces signers={signers} />
              <Day value={sent_at ?? scheduled_send_at} />
            </span>
          ),
          badge: <EnvelopeBadge status={status} />,
        })}
        menuOf={
          canSend
            ? ({ id, name, status }) => [
                status === 'draft' && { label: t('send', 'Send'), icon: Send, onSelect: () => setSending(id) },
                (status === 'draft' || isRecalled(status)) && {
                  label: t('common:delete', 'Delete'),
                  icon: Trash2,
                  danger: true,
                  onSelect: () => void askToDelete([{ id, name }]),
                },
              ]
            : undefined
        }
        actionsFor={
          canSend
            ? (rows, clear) =>
                rows.every(({ status }) => status === 'draft' || isRecalled(status))
                  ? [
                      {
                        label: t('common:delete', 'Delete'),
                        icon: Trash2,
                        onSelect: () => void askToDelete(rows, clear),
                      },
                    ]
                  : []
            : undefined
        }
        empty={
          <EmptyState
            icon={FileSignature}
            title={t('none', 'No envelopes yet')}
            text={t('use', 'Send an agreement, and see who has signed it')}
            actions={newEnvelope}
          />
        }
        noMatch={t('noMatch', 'No envelopes match')}
        failed={t('failed', 'Envelopes could not be loaded')}
      />
      {newWith !== undefined && canSend && <NewEnvelopeDialog onClose={closeNew} />}
      {sending && <SendEnvelopeDialog id={sending} onClose={() => setSending(undefined)} />}
    </Page>
  )
}
