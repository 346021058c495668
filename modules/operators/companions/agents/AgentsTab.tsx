/*
 * Lists the AI agents of the platform and lets an operator add or change one. AgentsTab holds
 * which agent is opened, and AgentDialog is mounted only while there is one. The dialog checks its
 * form, then updates the row or inserts a new one. After that it invalidates the lists, waits for
 * them and closes itself through onClose.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Bot } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { changeRow } from '~/shared/records/changeRow'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { DataTable } from '~/shared/ui/DataTable'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { RowButton } from '~/shared/ui/RowButton'
import { showToast } from '~/shared/ui/showToast'
import { Select } from '~/shared/ui/Select'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

/**
 * The first part of the key, 'platform-ai-agents', is what the dialog invalidates after saving.
 * The two must stay the same, or a saved agent would not show in the table.
 */
const agentsQuery = () =>
  backendQuery(['platform-ai-agents'], () => backendClient.from('platform_ai_agents').select().order('name'))
/**
 * Taken from the answer of the query, so the type follows when the selected columns change.
 */
type Agent = AnswerOf<typeof agentsQuery>[number]

/**
 * A disabled agent stays in the list with a neutral badge; nothing here filters it out.
 */
function AgentBadge({ agent: { is_enabled } }: { agent: Agent }) {
  const { t } = useTranslation('rollout')
  return is_enabled ? (
    <StatusBadge status="active" variant="green" label={t('agents.on', 'In use')} />
  ) : (
    <StatusBadge status="off" variant="neutral" label={t('integrations.off', 'Switched off')} />
  )
}

/** How AI does the works that the platform offers. */
export function AgentsTab() {
  const { t } = useTranslation('rollout')
  // Three cases in one value: undefined keeps the dialog closed, 'new' opens it blank, and an
  // agent opens it filled. The dialog itself knows no 'new'; it gets undefined as its agent
  // instead.
  const [opened, setOpened] = useState<Agent | 'new'>()
  return (
    <>
      <div className="flex shrink-0 justify-end px-4 py-3 md:px-6">
        <Button variant="primary" onClick={() => setOpened('new')}>
          {t('agents.new', 'New Agent')}
        </Button>
      </div>
      <QueryView
        query={useQuery(agentsQuery())}
        errorTitle={t('agents.failed', 'Agents could not be loaded')}
        empty={<EmptyState icon={Bot} title={t('agents.none', 'No agents yet')} />}
      >
        {(agents) => (
          <DataTable
            label={t('apps.agents', 'Agents')}
            rows={agents}
            nameOf={({ name }) => name}
            columns={[
              {
                id: 'name',
                label: t('apps.name', 'Name'),
                width: 200,
                sortBy: ({ name }) => name,
                // The name opens a dialog on this same page, hence a button and not a link.
                cell: (agent) => <RowButton onClick={() => setOpened(agent)}>{agent.name}</RowButton>,
              },
              {
                id: 'about',
                label: t('apps.about', 'Purpose'),
                width: 280,
                grow: 2,
                cell: ({ description }) => description,
              },
              { id: 'key', label: t('integrations.key', 'Key'), width: 160, cell: ({ agent_key }) => agent_key },
              {
                id: 'state',
                label: t('common:statusLabel', 'Status'),
                width: 130,
                stays: true,
                cell: (agent) => <AgentBadge agent={agent} />,
              },
            ]}
            listRow={(agent) => ({
              // List rows open the same dialog as the name in the table, through the same state.
              onOpen: () => setOpened(agent),
              title: agent.name,
              detail: agent.description,
              badge: <AgentBadge agent={agent} />,
            })}
          />
        )}
      </QueryView>
      {opened && <AgentDialog agent={opened === 'new' ? undefined : opened} onClose={() => setOpened(undefined)} />}
    </>
  )
}

function AgentDialog({ agent, onClose }: { agent?: Agent; onClose: () => void }) {
  // The stored key, undefined for a new agent. It preselects the work and, when it is not
  // 'website-writer', is added as a second option. An agent stored with 'shop-helper' thus keeps
  // that choice instead of facing a list without it.
  const known = agent?.agent_key
  const { t } = useTranslation('rollout')
  const queryClient = useQueryClient()
  // Empty columns become empty strings, as text fields need a string to stay controlled.
  // is_enabled uses ?? and not ||, so a stored false survives and only a new agent starts switched
  // on.
  const form = useForm(
    {
      agent_key: known ?? 'website-writer',
      name: agent?.name ?? '',
      agent_id: agent?.agent_id ?? '',
      description: agent?.description ?? '',
      system_prompt: agent?.system_prompt ?? '',
      model: agent?.model ?? '',
      is_enabled: agent?.is_enabled ?? true,
    },
    ({ agent_key, name, agent_id }) => {
      // Each check gives the message when the trimmed value is empty and false when it is not, so
      // a name of three spaces counts as missing. Model, purpose and instructions may stay empty.
      const missing = t('agents.missing', 'Please fill in all required fields')
      return {
        agent_key: !agent_key.trim() && missing,
        name: !name.trim() && missing,
        agent_id: !agent_id.trim() && missing,
      }
    },
  )
  // Read from the form at each render, so the toast names the agent as it was typed and not as it
  // was stored before.
  const { name, agent_key } = form.values
  const save = useMutation({
    mutationFn: async () => {
      // The trimmed fields come after the spread because later properties win: " Writer " is saved
      // as "Writer". Put before it, they would be overwritten by the untrimmed values.
      const row = { ...writtenValues(form.values), name: name.trim(), agent_key: agent_key.trim() }
      // A change sends only the form's fields and leaves the row's metadata out; a new row starts
      // with an empty object there. The insert needs throwOnError because the client otherwise
      // resolves with the error inside its answer, and the mutation would report success.
      if (agent) await changeRow('platform_ai_agents', agent.id, row)
      else
        await backendClient
          .from('platform_ai_agents')
          .insert({ ...row, metadata: {} })
          .throwOnError()
    },
    meta: { failureTitle: t('agents.notSaved', 'Failed to save agent') },
    // Runs only after the write succeeded. After a failure the dialog stays open with what was
    // typed, and the title in meta describes the failure.
    onSuccess: async () => {
      showToast(
        agent
          ? {
              title: t('agents.updated', 'Agent updated'),
              text: t('agents.updatedText', '{{name}} has been updated successfully', { name }),
            }
          : {
              title: t('agents.created', 'Agent created'),
              text: t('agents.createdText', '{{name}} has been created successfully', { name }),
            },
      )
      // Its next answer follows the new words.
      await Promise.all(
        ['platform-ai-agents', 'platform-ai-agent'].map((list) => queryClient.invalidateQueries({ queryKey: [list] })),
      )
      // Closing waits for the invalidated lists, so the table behind the dialog already has the
      // new row when it comes into view. Until then the save button keeps its loading state.
      onClose()
    },
  })
  return (
    <Dialog
      title={agent ? t('integrations.edit', 'Edit {{name}}', { name: agent.name }) : t('agents.new', 'New Agent')}
      onClose={onClose}
      action={{
        label: agent ? t('agents.save', 'Save agent') : t('agents.create', 'Create agent'),
        loading: save.isPending,
        // The check comes first, and nothing is sent while it fails.
        onClick: () => form.check() && save.mutate(),
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField required label={t('apps.name', 'Name')} {...form.field('name')} />
        <Select
          required
          label={t('agents.work', 'Work')}
          options={[
            { value: 'website-writer', label: t('agents.websites', 'Writes websites') },
            // From before, when any key could be typed.
            ...(known && known !== 'website-writer' ? [{ value: known, label: known }] : []),
          ]}
          {...form.field('agent_key')}
        />
        <TextField required label={t('agents.id', 'ID at the AI provider')} {...form.field('agent_id')} />
        <TextField label={t('agents.model', 'Model')} {...form.field('model')} />
        <div className="grid gap-4 sm:col-span-2">
          <TextField label={t('apps.about', 'Purpose')} {...form.field('description')} />
          <Textarea label={t('agents.prompt', 'Instructions')} rows={8} {...form.field('system_prompt')} />
          <Checkbox
            label={t('agents.on', 'In use')}
            value={form.values.is_enabled}
            onChange={(is_enabled) => form.change({ is_enabled })}
          />
        </div>
      </div>
    </Dialog>
  )
}
