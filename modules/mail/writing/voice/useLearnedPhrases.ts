import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { ownMailboxesQuery } from '~/shared/signatures/signaturesData'
import { showToast } from '~/shared/ui/showToast'
import { extractSignaturePhrases } from './signaturePhrases'

const mostRead = 200
/** Long enough to see that something is being read. */
const shown = 1200

/** Finds phrases in what the person has sent, and tells how many. */
export function useLearnedPhrases(onFound: (phrases: string[]) => void) {
  const { t } = useTranslation('writing')
  const queryClient = useQueryClient()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const readSent = async () => {
    const mailboxes = await queryClient.ensureQueryData(ownMailboxesQuery(workspaceId))
    const { data } = await backendClient
      .from('mail_messages')
      .select('folder, from_name, body_text')
      .in(
        'mailbox_id',
        mailboxes.map(({ id }) => id),
      )
      .eq('folder', 'sent')
      .is('custom_folder_id', null)
      .eq('created_by', userId)
      .order('received_at', { ascending: false })
      .limit(mostRead)
      .throwOnError()
    return data.map(({ body_text, ...message }) => ({ ...message, body: body_text ?? '' }))
  }
  return useMutation({
    mutationFn: async () => {
      const messages = await readSent()
      if (messages.length > 0) await new Promise((done) => setTimeout(done, shown))
      return messages
    },
    onSuccess: (messages) => {
      if (messages.length === 0) {
        return showToast({
          kind: 'info',
          title: t('voiceProfile.noSentEmails', 'No sent emails to analyse yet. Send some emails first and try again.'),
        })
      }
      const phrases = extractSignaturePhrases(messages)
      if (phrases.length === 0) {
        return showToast({
          kind: 'info',
          title: t('voiceProfile.noPatterns', 'No strong phrase patterns found in your sent emails yet.'),
        })
      }
      onFound(phrases)
      showToast({
        title: t('voiceProfile.foundPhrases', 'Found {{count}} phrases from your sent emails!', {
          count: phrases.length,
        }),
      })
    },
    meta: { failureTitle: t('voice.notLearned', 'Your sent emails could not be read') },
  })
}
