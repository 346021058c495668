/*
 * Takes the terms and the letter and offers four ways on: have the text written, save it with or
 * without sending, start signing, or open a mail. The letter is turned into HTML once per render,
 * and saving, signing and mailing all use that result. Saving needs a linked candidate, while
 * signing and mailing work with the name or address in the form. Refusals inside the mutations are
 * thrown and handled as failures, whereas those of the mail are kept in refused for the screen to
 * show.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { createEnvelope } from '~/modules/legal/services/signing/createEnvelope'
import { signaturesBelow } from '~/modules/legal/services/signing/signaturesBelow'
import { writeMail } from '~/shared/mail/writeMail'
import { candidateAddress, daysToSign } from '~/modules/people/recruitment/recruitment'
import { renderRecruitmentMarkdown } from '~/modules/people/recruitment/recruitmentMarkdown'
import { languageOfReader } from '~/packages/core/languages/languageFor'
import { letterOfText } from '~/packages/core/languages/letterOfText'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useCaller } from '~/shared/records/useCaller'
import { showToast } from '~/shared/ui/showToast'
import { useToday } from '~/shared/ui/useToday'
import type { WrittenOffer } from './useOfferForm'

/** Writing an offer, keeping it, and sending it: as a document to sign, or by mail. */
export function useOfferLetter({ id, form, job, candidate, company }: WrittenOffer, letter: string) {
  const { t } = useTranslation('recruitment')
  const navigate = useNavigate()
  const caller = useCaller()
  const refresh = useTableRefresh()
  const today = useToday()
  const { values } = form
  // The first line that starts with "Subject: " gives the subject: "Subject: Your contract"
  // becomes "Your contract". Without such a line and with the position Designer it is "Offer:
  // Designer", in the language of the screen.
  const subject =
    /^Subject: +(.+)$/m.exec(letter)?.[1] ?? t('offer.subject', 'Offer: {{position}}', { position: values.position })
  const html = renderRecruitmentMarkdown(letter)
  const [name, email] = [values.candidate_name.trim(), values.candidate_email.trim()]
  const noAddress = () => t('offer.nobody', "Add the candidate's name and email first")
  /** Why the letter could not be put into a mail. */
  const [refused, refuse] = useState<string>()
  const lastDay = values.response_deadline
  // No deadline is fine, and so is today. Only an earlier day is refused, before anything is
  // written or sent.
  const requireTime = () => {
    if (lastDay && lastDay < today) throw refusal(t('offer.isOver', 'Choose a day in the future'))
  }

  const generate = useMutation({
    mutationFn: () => {
      // These four are taken out because the function gets them under other names or in another
      // shape, and the rest of the terms go along unchanged. An empty salary is sent as "", while
      // 0 is sent as "0".
      const { candidate_name, candidate_email, additional_benefits, salary, ...terms } = values
      return callFunction('generate-offer-letter', {
        ...terms,
        mode: 'generate',
        workspace_id: caller().workspaceId,
        candidate: { name: candidate_name, email: candidate_email },
        entity: company && {
          entity_name: company.entity_name,
          legal_name: company.legal_name,
          jurisdiction: company.jurisdiction,
        },
        salary: salary === null ? '' : String(salary),
        benefits: additional_benefits,
        language: languageOfReader(null),
      })
    },
    // Only tells that the draft is there. OfferLetter puts the text into its state through the
    // callback it passes to mutate.
    onSuccess: ({ jurisdiction, isPlain }) =>
      showToast({
        title: t('offer.generated', 'Document generated'),
        text: isPlain
          ? t('ad.plain', 'AI is not available here yet, so this is a plain draft. Check it before you publish it.')
          : jurisdiction,
      }),
    meta: { failureTitle: t('offer.notGenerated', 'Generation failed') },
  })

  /** The same id keeps the same offer, however often it is pressed. */
  const keep = async (candidateId: string, envelope_id?: string) => {
    // Blank texts become null and an empty salary becomes 0, which useOfferForm reads back as
    // empty. The envelope is named only when there is one, so a later plain save does not
    // overwrite the link with nothing.
    const row = {
      id,
      workspace_id: caller().workspaceId,
      candidate_id: candidateId,
      requisition_id: job?.id ?? null,
      salary: values.salary ?? 0,
      salary_currency: values.currency,
      salary_frequency: values.salary_frequency,
      job_title: values.position.trim() || null,
      department: values.department.trim() || null,
      employment_type: values.employment_type,
      entity_id: company?.id ?? null,
      manager_name: values.manager_name.trim() || null,
      start_date: values.start_date,
      expires_at: lastDay,
      letter_html: html,
      ...(envelope_id && { envelope_id }),
    }
    // Throws when the database refuses, which stops the caller before its next step.
    await backendClient.from('candidate_offers').upsert(row).throwOnError()
  }

  const save = useMutation({
    mutationFn: async ({ sends }: { sends: boolean }) => {
      if (!candidate) throw refusal(t('offer.unlinked', 'Link a pipeline candidate to save this offer'))
      // Looks at the address on the candidate's record, not at the one typed into the form.
      if (sends && !candidate.email) throw refusal(noAddress())
      if (sends) requireTime()
      // Must come before sending, because send-offer gets only the id of the offer and the
      // subject, not the letter.
      await keep(candidate.id)
      if (sends) await callFunction('send-offer', { offerId: id, subject })
    },
    onSuccess: (_, { sends }) => {
      showToast({ title: sends ? t('offer.sent', 'Offer sent') : t('offer.drafted', 'Offer drafted') })
      // What was sent no longer changes: another letter is another offer.
      if (sends && candidate) void navigate(candidateAddress(candidate.id))
    },
    onError: (error, { sends }) =>
      showToast({
        kind: 'error',
        title: sends ? t('offer.notSent', 'Failed to send offer') : t('offer.notCreated', 'Failed to create offer'),
        text: reasonOf(error),
      }),
    // Runs after a failure too: the row may have been saved even though sending it failed.
    onSettled: () => refresh('candidate_offers'),
    meta: { tellsFailure: true },
  })

  const sign = useMutation({
    mutationFn: async () => {
      // A name and an address in the form are enough here. Without a linked candidate the envelope
      // is still created, but no offer row is kept.
      if (!name || !email) throw refusal(noAddress())
      requireTime()
      // The document is named with the texts of this letter object rather than those of the
      // screen. It hides the outer letter, so what gets signed comes from html.
      const letter = await letterOfText(html, 'recruitment')
      // The fields below the spread win over any of the same name that signaturesBelow returns.
      const envelope = await createEnvelope(caller().workspaceId, {
        ...(await signaturesBelow(html, [{ name, email }])),
        id,
        templateId: null,
        name: letter.t('recruitment:offer.documentName', 'Offer for {{name}}', { name }),
        signingOrder: 'sequential',
        importMode: 'vector',
        // Everybody in HR sees it then, as they see the offer.
        metadata: candidate ? { candidate_id: candidate.id } : undefined,
        // Signing ends with the offer.
        columns: lastDay ? { last_day: lastDay, expires_after_days: daysToSign(lastDay, today) } : undefined,
      })
      // The envelope has to exist first, as the offer row stores its id.
      if (candidate) await keep(candidate.id, envelope.id)
      return envelope.id
    },
    onSuccess: (envelope) => {
      showToast({ title: t('offer.ready', 'Document ready for e-signing — look it through and send') })
      void refresh('candidate_offers')
      // Leads to the editor, where the user still has to look the document through and send it.
      void navigate(`/ops/autosign/envelope-editor?id=${envelope}`)
    },
    meta: { failureTitle: t('offer.notReady', 'Could not start e-signing') },
  })

  /** Opens a mail with the letter in it, for whoever wants to add a few words. */
  const compose = async () => {
    if (!email) return refuse(noAddress())
    // Asks only for the number of active mailboxes in the workspace, without loading their rows.
    // None means that the mail is refused.
    const { count } = await backendClient
      .from('mail_mailboxes')
      .select('id', { count: 'exact', head: true })
      .eq('workspace_id', caller().workspaceId)
      .eq('is_active', true)
      .throwOnError()
    if (!count) {
      return refuse(
        t('offer.noMailbox', 'Set up a Zorvex mailbox first (Settings → Email) to send from within the system.'),
      )
    }
    // Clears the reason of an earlier refusal, which would otherwise stay on the screen.
    refuse(undefined)
    return writeMail({ to: email, name, subject, quote: html })
  }
  return { generate, save, sign, compose, refused }
}
