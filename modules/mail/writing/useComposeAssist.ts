import { useMemo } from 'react'
import { askMailAi } from '~/modules/mail/services/askMailAi'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AssistMode, ComposerAssist } from '~/shared/writing/composer/composedMail'

const modes: AssistMode[] = ['edit', 'write_prompt']

/** Edits the text of a mail, or writes one from a line. There is none outside of a workspace. */
export function useComposeAssist(): ComposerAssist | undefined {
  const workspaceId = useWorkspaceId()
  return useMemo(() => {
    if (!workspaceId) return undefined
    const run: ComposerAssist['run'] = async ({ currentSubject, currentBody, ...choice }, signal) => {
      const fields = { action: 'compose_assist', ...choice, subject: currentSubject, text: currentBody }
      const { subject, body, text = '' } = await askMailAi(workspaceId, fields, signal)
      return { subject, body: body ?? text }
    }
    return { modes, run }
  }, [workspaceId])
}
