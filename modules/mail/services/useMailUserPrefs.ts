import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import type { QuickStep } from './quickSteps'
import { DEFAULT_VOICE_PROFILE, type VoiceProfile } from './voiceProfile'

/** How a person works with mail in a workspace. */
export type MailUserPrefs = {
  quickSteps: QuickStep[] | null
  autoAddContacts: boolean
  /** Null until they have said how they write. */
  voiceProfile: VoiceProfile | null
}

const defaults: MailUserPrefs = { quickSteps: null, autoAddContacts: false, voiceProfile: null }

/** Only this hook writes them, so that they have its types. */
const asWritten = <Value>(stored: Json): Value | null => stored as Value | null

export const mailUserPrefsQuery = (workspaceId: string, userId: string) =>
  queryOptions({
    queryKey: ['mail-user-prefs', workspaceId, userId],
    queryFn: async (): Promise<MailUserPrefs> => {
      const rows = backendClient.from('mail_user_prefs').select('quick_steps, auto_add_contacts, voice_profile')
      const { data } = await rows.eq('workspace_id', workspaceId).eq('user_id', userId).maybeSingle().throwOnError()
      if (!data) return defaults
      const voice = asWritten<Partial<VoiceProfile>>(data.voice_profile)
      return {
        quickSteps: asWritten<QuickStep[]>(data.quick_steps),
        autoAddContacts: data.auto_add_contacts,
        voiceProfile: voice && { ...DEFAULT_VOICE_PROFILE, ...voice },
      }
    },
    enabled: workspaceId !== '' && userId !== '',
    staleTime: 5 * 60_000,
  })

/** The person's own ways with mail. What is saved shows at once, and goes back where it could not be kept. */
export function useMailUserPrefs() {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const query = mailUserPrefsQuery(workspaceId, userId)
  const { data, isPending, isError } = useQuery(query)
  const { mutateAsync: save } = useMutation({
    mutationFn: async ({ quickSteps, autoAddContacts, voiceProfile }: Partial<MailUserPrefs>) => {
      if (!workspaceId || !userId) return
      await backendClient
        .from('mail_user_prefs')
        .upsert(
          {
            workspace_id: workspaceId,
            user_id: userId,
            ...(quickSteps !== undefined && { quick_steps: quickSteps }),
            ...(autoAddContacts !== undefined && { auto_add_contacts: autoAddContacts }),
            ...(voiceProfile !== undefined && { voice_profile: voiceProfile }),
          },
          { onConflict: 'workspace_id,user_id' },
        )
        .select('id')
        .single()
        .throwOnError()
    },
    onMutate: async (changes) => {
      await queryClient.cancelQueries({ queryKey: query.queryKey })
      const before = queryClient.getQueryData(query.queryKey)
      queryClient.setQueryData(query.queryKey, { ...defaults, ...before, ...changes })
      return before
    },
    onError: (_error, _changes, before) => before && queryClient.setQueryData(query.queryKey, before),
    meta: { failureTitle: t('notKept', 'Your choice could not be saved') },
  })
  return { prefs: data ?? defaults, isLoading: isPending, isError, save }
}
