import { useQuery } from '@tanstack/react-query'
import { Send, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fetchEnvelope, sendEnvelope } from '~/modules/legal/signing/envelopesData'
import { envelopeList } from '~/modules/legal/signing/envelopeList'
import { ContactChoice } from '~/modules/legal/signing/recipients/ContactChoice'
import { recipientName, type RecipientContact } from '~/modules/legal/signing/recipients/searchRecipientContacts'
import { prepareDocument } from '~/modules/legal/signing/sending/prepareDocument'
import { startFromTemplate } from '~/modules/legal/signing/startEnvelope'
import { useEnvelopes } from '~/modules/legal/signing/useEnvelopes'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { normalizeBackendError } from '~/packages/db/backendError'
import { agreementTemplatesQuery } from '~/shared/flow/agreements/useAgreementTemplates'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { Progress } from '~/shared/ui/Progress'
import { failureText } from '~/shared/notices/showFailure'
import { showToast } from '~/shared/ui/showToast'

/** With the envelope that they get: a second try is the same one. */
type Chosen = { contact: RecipientContact; envelopeId: string; problem?: string }

/** One agreement from a template for each of several people. */
export function TemplateDistribution() {
  const { t } = useTranslation('esignature')
  const workspaceId = useWorkspaceId()
  const { refresh } = useEnvelopes()
  const templates = useQuery(agreementTemplatesQuery(workspaceId))
  const [templateId, setTemplateId] = useState<string | null>(null)
  const [chosen, setChosen] = useState<Chosen[]>([])
  const [done, setDone] = useState<number>()
  const [round, setRound] = useState(0)
  const template = templates.data?.find(({ id }) => id === templateId)

  const toggle = (contact: RecipientContact) =>
    setChosen(
      chosen.some((one) => one.contact.id === contact.id)
        ? chosen.filter((one) => one.contact.id !== contact.id)
        : [...chosen, { contact, envelopeId: crypto.randomUUID() }],
    )

  async function sendTo({ contact, envelopeId: id }: Chosen, source: { id: string; name: string }): Promise<void> {
    const recipient = { name: recipientName(contact), email: contact.email ?? '' }
    const named = { id: source.id, name: `${source.name} — ${recipient.name}` }
    try {
      await startFromTemplate(
        { workspaceId, id, metadata: contact.isColleague ? {} : { contact_id: contact.id } },
        named,
        recipient,
      )
    } catch (error) {
      // It went out before, and only the answer was lost.
      if (normalizeBackendError(error).hint === 'sent') return
      throw error
    }
    await prepareDocument(await fetchEnvelope(id), () => undefined)
    await sendEnvelope(id)
  }
  async function distribute(): Promise<void> {
    if (!template || chosen.length === 0) {
      showToast({
        kind: 'error',
        title: t('i18n.selectATemplateAndAtLeast', 'Select a template and at least one recipient'),
      })
      return
    }
    const rest: Chosen[] = []
    for (const [index, one] of chosen.entries()) {
      setDone(index / chosen.length)
      try {
        // oxlint-disable-next-line no-await-in-loop -- each document is drawn by this browser
        await sendTo(one, template)
      } catch (error) {
        rest.push({ ...one, problem: failureText(error) })
      }
    }
    const made = chosen.length - rest.length
    showToast({
      kind: made > 0 ? 'done' : 'error',
      title: t('distributed', 'Distributed to {{made}} of {{count}} recipients', { made, count: chosen.length }),
    })
    setChosen(rest)
    setRound(round + 1)
    setDone(undefined)
    void refresh()
  }
  const isBusy = done !== undefined
  return (
    <Page
      title={t('distributeTitle', 'Distribute an agreement')}
      path={<BackToList href={envelopeList.href} />}
      width="form"
      actions={
        <Button variant="primary" icon={Send} loading={isBusy} onClick={() => distribute()}>
          {t('send', 'Send')}
        </Button>
      }
    >
      <div className="grid gap-5" inert={isBusy}>
        {isBusy && <Progress label={t('distributing', 'Sending the agreements')} value={done} />}
        <Combobox
          label={t('template', 'Template')}
          value={templateId}
          onChange={(next) => {
            setTemplateId(next)
            // Another agreement is another envelope.
            setChosen(chosen.map(({ contact }) => ({ contact, envelopeId: crypto.randomUUID() })))
          }}
          options={(templates.data ?? []).map(({ id, name }) => ({ value: id, label: name }))}
        />
        {chosen.length > 0 && (
          <section aria-label={t('recipients', 'Recipients')}>
            <h2 className="mb-2 text-sm font-medium">{t('recipients', 'Recipients')}</h2>
            <ul className="divide-y rounded-md border bg-card">
              {chosen.map(({ contact, problem }) => (
                <li key={contact.id} className="flex items-center gap-2 px-3 py-2 text-sm">
                  <span className="min-w-0 flex-1">
                    <span className="font-medium">{recipientName(contact)}</span>{' '}
                    <span className="text-muted-foreground">{contact.email}</span>
                    {problem && (
                      <span role="alert" className="block text-xs text-red-text">
                        {problem}
                      </span>
                    )}
                  </span>
                  <IconButton
                    size="sm"
                    icon={X}
                    label={t('removeNamed', 'Remove {{name}}', { name: recipientName(contact) })}
                    onClick={() => toggle(contact)}
                  />
                </li>
              ))}
            </ul>
          </section>
        )}
        <ContactChoice key={round} chosen={chosen.map(({ contact }) => contact.id)} onChoose={toggle} />
      </div>
    </Page>
  )
}
