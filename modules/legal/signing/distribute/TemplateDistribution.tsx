import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { LayoutTemplate, Plus, Send, X } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { envelopeAddress } from '~/modules/legal/services/signing/envelopes'
import { BulkListDialog } from '~/modules/legal/signing/editor/BulkListDialog'
import { envelopeList } from '~/modules/legal/signing/envelopeList'
import { envelopeQuery } from '~/modules/legal/signing/envelopesData'
import { ContactChoice } from '~/modules/legal/signing/recipients/ContactChoice'
import type { Recipient } from '~/modules/legal/signing/recipients/parseRecipientsCsv'
import { recipientName, type RecipientContact } from '~/modules/legal/signing/recipients/searchRecipientContacts'
import { SendEnvelopeDialog } from '~/modules/legal/signing/sending/SendEnvelopeDialog'
import { startFromTemplate } from '~/modules/legal/signing/startEnvelope'
import { useEnvelopes } from '~/modules/legal/signing/useEnvelopes'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { normalizeBackendError } from '~/packages/db/backendError'
import { agreementTemplatesQuery } from '~/shared/flow/agreements/useAgreementTemplates'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { useUnloadQuestion } from '~/shared/ui/useUnloadQuestion'

/** `id` is that of the envelope: whoever comes back after a reload goes on with the same one. */
type Chosen = { id?: string; templateId: string | null; people: Recipient[] }
const nobody: Chosen = { templateId: null, people: [] }

/** One agreement from a template for each of several people. */
export function TemplateDistribution() {
  const { t } = useTranslation('esignature')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const templates = useQuery(agreementTemplatesQuery(workspaceId))
  return (
    <QueryView
      query={templates}
      errorTitle={t('templatesFailed', 'Templates could not be loaded')}
      empty={
        <Page title={t('distributeTitle', 'Distribute an agreement')} path={<BackToList href={envelopeList.href} />}>
          <EmptyState
            icon={LayoutTemplate}
            title={t('noTemplates', 'No agreement templates yet')}
            text={t('templatesUse', 'Agreements that you send again and again appear here')}
            actions={
              <Button variant="primary" onClick={() => void navigate('/ops/documents?new')}>
                {t('addTemplate', 'Add a template')}
              </Button>
            }
          />
        </Page>
      }
    >
      {(rows) => <Distribution key={workspaceId} workspaceId={workspaceId} templates={rows} />}
    </QueryView>
  )
}

/** Whether an envelope had gone out when the page was opened: whoever reloads it after "Send" wants to know. */
function useIsOut(id: string | undefined): boolean {
  const [begun] = useState(id ?? '')
  const { data } = useQuery(envelopeQuery(begun))
  return id === begun && Boolean(data && data.status !== 'draft')
}

type Props = { workspaceId: string; templates: AnswerOf<typeof agreementTemplatesQuery> }

function Distribution({ workspaceId, templates }: Props) {
  const { t } = useTranslation('esignature')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const { refresh } = useEnvelopes()
  const [{ id, templateId, people }, choose, forget] = usePersistedState(`zorvex:distribution:${workspaceId}`, nobody)
  const [asks, setAsks] = useState<'list' | 'send'>()
  const template = templates.find((one) => one.id === templateId)
  const setPeople = (next: Recipient[]) => choose((now) => ({ ...now, people: next }))

  const toggle = ({ isColleague, ...contact }: RecipientContact) => {
    const email = (contact.email ?? '').toLowerCase()
    const others = people.filter((one) => one.email !== email)
    const person = { id: contact.id, name: recipientName(contact), email }
    setPeople(
      others.length < people.length
        ? others
        : [...people, isColleague ? person : { ...person, contact_id: contact.id }],
    )
  }
  const done = async (envelopeId: string) => {
    void refresh()
    await navigate(envelopeAddress(envelopeId))
    forget()
  }
  const isOut = useIsOut(id)
  // What is sent just now leads there by itself.
  const showWhereItIs = useEffectEvent(() => id && asks !== 'send' && void done(id))
  useEffect(() => {
    if (isOut) showWhereItIs()
  }, [isOut])
  const begin = useMutation({
    mutationFn: async (source: { id: string; name: string }) => {
      const envelopeId = id ?? crypto.randomUUID()
      choose((now) => ({ ...now, id: envelopeId }))
      try {
        await startFromTemplate({ workspaceId, id: envelopeId }, source, people)
      } catch (error) {
        // It went out before, and only the answer was lost.
        if (normalizeBackendError(error).hint === 'sent') return done(envelopeId)
        throw error
      }
      await queryClient.fetchQuery({ ...envelopeQuery(envelopeId), staleTime: 0 })
      return setAsks('send')
    },
    meta: { failureTitle: t('i18n.failedToSendEnvelope', 'Failed to send envelope') },
  })
  useUnloadQuestion(begin.isPending)
  const send = () => {
    if (template && people.length > 0) return begin.mutate(template)
    return showToast({
      kind: 'error',
      title: t('i18n.selectATemplateAndAtLeast', 'Select a template and at least one recipient'),
    })
  }
  return (
    <Page
      title={t('distributeTitle', 'Distribute an agreement')}
      path={<BackToList href={envelopeList.href} />}
      width="form"
      actions={
        <Button variant="primary" icon={Send} loading={begin.isPending} onClick={send}>
          {t('send', 'Send')}
        </Button>
      }
    >
      <div className="grid gap-5" inert={begin.isPending}>
        <Combobox
          label={t('template', 'Template')}
          value={template ? templateId : null}
          onChange={(next) => choose((now) => ({ ...now, templateId: next }))}
          options={templates.map((one) => ({ value: one.id, label: one.name }))}
        />
        {people.length > 0 && (
          <section aria-label={t('recipients', 'Recipients')}>
            <h2 className="mb-2 text-sm font-medium">{t('recipients', 'Recipients')}</h2>
            <ul className="max-h-96 divide-y overflow-y-auto rounded-md border bg-card">
              {people.map((person) => (
                <li key={person.id} className="flex items-center gap-2 px-3 py-2 text-sm">
                  <span className="min-w-0 flex-1 truncate">
                    <span className="font-medium">{person.name}</span>{' '}
                    <span className="text-muted-foreground">{person.email}</span>
                  </span>
                  <IconButton
                    size="sm"
                    icon={X}
                    label={t('removeNamed', 'Remove {{name}}', { name: person.name })}
                    onClick={() => setPeople(people.filter((one) => one !== person))}
                  />
                </li>
              ))}
            </ul>
          </section>
        )}
        <ContactChoice chosen={people.map(({ email }) => email)} onChoose={toggle} />
        <div>
          <Button icon={Plus} onClick={() => setAsks('list')}>
            {t('addOthers', 'Add other people')}
          </Button>
        </div>
      </div>
      {asks === 'list' && <BulkListDialog recipients={people} onSave={setPeople} onClose={() => setAsks(undefined)} />}
      {asks === 'send' && id && (
        <SendEnvelopeDialog id={id} onClose={() => setAsks(undefined)} onSent={() => void done(id)} />
      )}
    </Page>
  )
}
