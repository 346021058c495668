/*
 * Lists the voice agents of the workspace with the numbers each one answers, marks the default
 * agent, and offers to create, edit and delete. Agents, numbers and the default come from three
 * separate queries that are joined by agent id while rendering. Deleting takes up to two requests:
 * the first is unforced, and if the server reports numbers in use, the person is asked before a
 * forced one follows. Afterwards all three lists are fetched again, since a deletion can touch
 * each of them.
 */
import { comma } from '~/packages/core/languages/comma'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { AudioLines, Pencil, Plus, Star, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useManagedNumbers } from '~/modules/phones/calls/numbers/numbersData'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { callFunction } from '~/packages/db/callFunction'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { QueryView } from '~/shared/ui/QueryView'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { Tag } from '~/shared/ui/Tag'
import { useVoiceAgents, type VoiceAgent } from './voiceAgentsData'

/**
 * Loaded through a dynamic import, so the dialog and its form are not among the static imports of
 * this list.
 */
const VoiceAgentDialog = nextPart(() => import('./VoiceAgentDialog').then((file) => file.VoiceAgentDialog))

/** The agent that the next number takes, and how to choose another one. */
function useDefaultVoiceAgent() {
  // Pairs the read of the default with the mutation that changes it. The screen shows a new
  // default only once the query has been fetched again, as nothing is written to the cache
  // beforehand.
  const { t } = useTranslation('comms')
  const workspace_id = useWorkspaceId()
  const queryClient = useQueryClient()
  const query = backendQuery(['default-voice-agent', workspace_id], () =>
    backendClient.from('workspace_ai_settings').select('default_voice_agent_id').eq('workspace_id', workspace_id),
  )
  const { data } = useQuery(query)
  // The upsert conflicts on `workspace_id`: a workspace without a settings row gets one, and an
  // existing row is updated. Only the default agent is sent along with the key.
  const setDefault = useMutation({
    mutationFn: async (default_voice_agent_id: string | null) =>
      backendClient
        .from('workspace_ai_settings')
        .upsert({ workspace_id, default_voice_agent_id }, { onConflict: 'workspace_id' })
        .throwOnError(),
    // Query keys match by their beginning, so this key without the workspace id still reaches the
    // query above. It runs after a failure too, which brings the shown default back in line with
    // the stored one.
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['default-voice-agent'] }),
    meta: { failureTitle: t('voiceAgent.notDefault', 'The default agent could not be changed') },
  })
  // The query returns a list of rows. No row, no stored default and a query still loading all come
  // out as null, and then no agent carries the default tag.
  return { defaultId: data?.[0]?.default_voice_agent_id ?? null, setDefault }
}

/** The voice agents of the workspace. One that answers somewhere is deleted only after its numbers were named. */
export function VoiceAgentManager() {
  const { t, i18n } = useTranslation('comms')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const agents = useVoiceAgents()
  // While the numbers load the list is empty, so agents show no numbers yet and `askToRemove`
  // takes them for unused.
  const { data: numbers = [] } = useManagedNumbers()
  const { defaultId, setDefault } = useDefaultVoiceAgent()
  // Holds the agent being edited, or 'new' for the empty form; undefined keeps the dialog closed.
  // The dialog refreshes the agent list by itself, which is why `onSaved` has nothing to do here.
  const [edited, setEdited] = useState<VoiceAgent | 'new'>()
  // Deletes one agent and asks a question on the way if it is in use. Because the question is part
  // of the mutation, the mutation stays pending until the person has answered.
  const remove = useMutation({
    mutationFn: async ({ id, name }: VoiceAgent) => {
      const ask = (force: boolean) =>
        callFunction('voice-agents', { action: 'delete', workspaceId, agentId: id, force })
      // The unforced request lets the server decide whether the agent is in use, which the numbers
      // cached in the browser may not know yet.
      let answer = await ask(false)
      if (answer.conflict) {
        // These are the numbers from the server's answer and hide the outer `numbers` within this
        // block. The list is joined in the interface language: for English, two numbers read 'A
        // and B', three read 'A, B, and C'.
        const numbers = new Intl.ListFormat(i18n.language).format(answer.affected_numbers)
        const isSure = await askToConfirm({
          title: t('voiceAgent.deleteTitle', 'Delete {{name}}?', { name }),
          text: t('voiceAgent.deleteUsed', 'It answers {{numbers}}. Calls there then go to their owners.', { numbers }),
          action: t('common:delete', 'Delete'),
        })
        // Declining ends the mutation without an error, so no failure message appears. `onSettled`
        // still runs and refreshes the lists.
        if (!isSure) return
        // The second answer replaces the first, so the check for active calls below covers the
        // forced and the unforced request alike.
        answer = await ask(true)
      }
      // An agent on a call is reported as a normal answer and not thrown, so the failure title in
      // `meta` would not tell the person about it.
      if (answer.activeCalls)
        showToast({
          kind: 'error',
          title: t('voiceAgent.activeCalls', {
            count: answer.active_call_count,
            defaultValue_one: 'This agent is on {{count}} call. Change it once that is over',
            defaultValue_other: 'This agent is on {{count}} calls. Change it once they are over',
          }),
        })
    },
    // A deletion can change the agents, the default that pointed to one, and the numbers that used
    // it. Returning the joined promise keeps the mutation pending until the refetches are done.
    onSettled: () =>
      Promise.all(
        ['voice-agents-page', 'default-voice-agent', 'managed-numbers'].map((list) =>
          queryClient.invalidateQueries({ queryKey: [list] }),
        ),
      ),
    meta: { failureTitle: t('i18n.failedToDeleteAgent', 'Failed to delete agent. Please try again.') },
  })
  /** Where one answers somewhere, the question names its numbers. */
  const askToRemove = async (agent: VoiceAgent) => {
    // When the loaded numbers already show the agent in use, the general question is skipped,
    // since the mutation asks the more exact one that names the numbers. Otherwise this question
    // comes first, and the `||` means it is only asked in that case. If the server then finds
    // numbers that this list lacked, the person is asked a second time.
    const isSure =
      numbers.some(({ voice_agent_id }) => voice_agent_id === agent.id) ||
      (await askToConfirm({
        title: t('voiceAgent.deleteTitle', 'Delete {{name}}?', { name: agent.name }),
        text: t('voiceAgent.deleteUnused', 'What you wrote for it is then gone.'),
        action: t('common:delete', 'Delete'),
      }))
    if (isSure) remove.mutate(agent)
  }
  return (
    <section aria-labelledby="voice-agents">
      <header className="flex items-center gap-2 px-4 pt-4 pb-2 text-xs text-muted-foreground">
        <h3 id="voice-agents" className="flex-1">
          {t('voiceAgent.all', 'Voice agents')}
        </h3>
        <IconButton
          size="sm"
          icon={Plus}
          label={t('voiceAgent.new', 'New Voice Agent')}
          onClick={() => setEdited('new')}
        />
      </header>
      <QueryView
        query={agents}
        size="panel"
        empty={
          <p className="flex items-center gap-2 border-y px-4 py-3 text-sm text-muted-foreground">
            <AudioLines size={16} aria-hidden />
            {t('voiceAgent.noneYet', 'A voice agent answers calls when you can’t')}
          </p>
        }
      >
        {(all) => (
          <ul className="divide-y border-y text-sm">
            {all.map((agent) => (
              <li key={agent.id} className="flex items-center gap-1 py-1.5 ps-4 pe-2">
                <span className="min-w-0 flex-1">
                  <span className="block truncate font-medium">{agent.name}</span>
                  <span className="block truncate text-xs text-muted-foreground">
                    {numbers
                      .filter(({ voice_agent_id }) => voice_agent_id === agent.id)
                      .map(({ phone_number }) => formatPhoneForDisplay(phone_number))
                      .join(comma())}
                  </span>
                </span>
                {agent.id === defaultId ? (
                  <Tag>{t('voiceAgent.usual', 'Default')}</Tag>
                ) : (
                  <IconButton
                    size="sm"
                    icon={Star}
                    label={t('voiceAgent.makeUsual', 'Use {{name}} for new numbers', { name: agent.name })}
                    onClick={() => setDefault.mutate(agent.id)}
                  />
                )}
                <IconButton
                  size="sm"
                  icon={Pencil}
                  label={t('voiceAgent.editNamed', 'Edit {{name}}', { name: agent.name })}
                  onClick={() => setEdited(agent)}
                />
                <IconButton
                  size="sm"
                  icon={Trash2}
                  label={t('voiceAgent.deleteNamed', 'Delete {{name}}', { name: agent.name })}
                  onClick={() => void askToRemove(agent)}
                />
              </li>
            ))}
          </ul>
        )}
      </QueryView>
      {edited && (
        <VoiceAgentDialog
          agent={edited === 'new' ? undefined : edited}
          onSaved={() => undefined}
          onClose={() => setEdited(undefined)}
        />
      )}
    </section>
  )
}
