import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { DEFAULT_VOICE_PROFILE } from '~/modules/mail/services/voiceProfile'
import { mailUserPrefsQuery } from '~/modules/mail/services/useMailUserPrefs'
import { draftWish, type AskedMail } from '~/shared/mail/writeMail'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { givenName } from '~/packages/core/mail/fillNames'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { backendClient } from '~/packages/db/backendClient'
import type { ComposerAssist } from '~/shared/writing/composer/composedMail'
import type { MailStart } from './draftsData'
import { useAiReplyDraft } from './useAiReplyDraft'
import { useComposeAssist } from './useComposeAssist'

/** Whom the first of some addresses means. */
function firstOf(addresses: unknown): { name: string; email?: string } {
  const [first] = Array.isArray(addresses) ? addresses : []
  return { name: typeof first?.name === 'string' ? first.name : '', email: first?.email }
}

/** The mail that is answered: by its id, or for a draft from elsewhere by its Message-ID. */
async function readAnswered(workspaceId: string, { answers }: AskedMail, { inReplyTo }: MailStart) {
  const messages = backendClient
    .from('mail_messages')
    .select('id, subject, from_name, from_address, is_outbound, to_addresses, body_text, body_preview')
    .eq('workspace_id', workspaceId)
  const found = answers ? messages.eq('id', answers.id) : messages.eq('message_id_header', inReplyTo ?? '')
  const { data } = await found.limit(1).throwOnError()
  const [message] = data
  if (!message) throw new Error('The answered mail is gone')
  const { id, subject, from_name, from_address, is_outbound, to_addresses, body_text, body_preview } = message
  // After one's own mail the talk goes on with whom it was for.
  const other = is_outbound ? firstOf(to_addresses) : { name: from_name ?? '', email: from_address }
  return {
    id,
    subject,
    senderName: other.name,
    senderAddress: other.email,
    body: body_text ?? body_preview ?? '',
  }
}

/** What helps with the words of a mail: edits, whole mails from a line, and replies in the person's own voice. */
export function useWritingHelp(asked: AskedMail, start: MailStart): ComposerAssist | undefined {
  const { t } = useTranslation('writing')
  const queryClient = useQueryClient()
  const userId = useUserId()
  const { members } = useWorkspaceMembers()
  const compose = useComposeAssist()
  const { draft } = useAiReplyDraft()
  const [isWished] = useState(() => draftWish.current === asked.id)
  useEffect(() => {
    if (isWished) draftWish.current = undefined
  }, [isWished])
  if (!compose || !(asked.answers ?? start.inReplyTo)) return compose
  const run: ComposerAssist['run'] = async (request, signal) => {
    if (request.mode !== 'reply') return compose.run(request, signal)
    const [message, { voiceProfile }] = await Promise.all([
      readAnswered(asked.workspaceId, asked, start),
      queryClient.ensureQueryData(mailUserPrefsQuery(asked.workspaceId, userId)),
    ])
    const ownName = givenName(members.find(({ user_id }) => user_id === userId)?.display_name)
    const voice = { ...DEFAULT_VOICE_PROFILE, ...voiceProfile }
    const named = { ...voice, name: voice.name || ownName }
    const { text, isTemplate } = await draft(message, named, request.outcome, signal)
    if (!isTemplate) return { body: text }
    return {
      body: text,
      note: request.outcome
        ? t('composer.ai.templateWithout', 'From a template, without what you asked for: no AI has answered')
        : t('composer.ai.template', 'From a template: no AI has answered'),
    }
  }
  return { modes: ['reply', 'edit'], run, first: isWished ? { mode: 'reply' } : undefined }
}
