import { useState } from 'react'
import { DEFAULT_VOICE_PROFILE, type VoiceProfile } from '~/modules/mail/services/voiceProfile'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { templateReply, type AnsweredMail } from './replyTemplates'

type Draft = { text: string; isTemplate: boolean }

/** Drafts replies in somebody's voice. Where no AI answers, the reply comes from a template, and says so. */
export function useAiReplyDraft() {
  const workspaceId = useWorkspaceId()
  const [isDrafting, setDrafting] = useState(false)
  const draft = async (
    message: AnsweredMail & { id: string },
    voiceProfile: VoiceProfile = DEFAULT_VOICE_PROFILE,
    customPrompt?: string,
    signal?: AbortSignal,
  ): Promise<Draft> => {
    setDrafting(true)
    try {
      const body = {
        action: 'suggest_reply',
        workspace_id: workspaceId,
        message_id: message.id,
        tone: voiceProfile.tone,
        voiceProfile,
        customPrompt: customPrompt?.trim() || undefined,
      }
      const { data } = await backendClient.functions.invoke<{ suggestedReply?: string }>('mail-ai', { body, signal })
      if (data?.suggestedReply) return { text: data.suggestedReply, isTemplate: false }
    } catch {
      // The template below is the answer to that, too.
    } finally {
      setDrafting(false)
    }
    return { text: templateReply(message, voiceProfile), isTemplate: true }
  }
  return { draft, isDrafting }
}
