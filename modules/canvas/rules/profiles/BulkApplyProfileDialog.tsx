import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { translateRefusal } from '~/packages/core/languages/translateRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MergeMode } from '~/packages/core/templates/rules/applyPermissionProfile'
import { callFunction } from '~/packages/db/callFunction'
import { galleryStart } from '~/shared/drawing/templates/gallery/galleryPlace'
import { useTemplates } from '~/shared/drawing/templates/gallery/TemplateList'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { Select } from '~/shared/ui/Select'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { type AppliedRules, ModeChoice } from './ApplyProfileDialog'
import { useLastUsedProfile, usePermissionClipboard } from './keptRules'
import { profilesQuery, recordApplication } from './profilesData'

type Result = { templateId: string; status: 'success' | 'error' | 'skipped'; reason?: string }
type Target = { id: string; name: string }

const pasted = 'pasted'

/** What became of each template. */
function Results({ results, targets }: { results: Result[]; targets: Target[] }) {
  const { t } = useTranslation('rules')
  const states = {
    success: { tone: 'green', label: t('bulk.changed', 'Changed') },
    skipped: { tone: 'neutral', label: t('bulk.skipped', 'Had them already') },
    error: { tone: 'red', label: t('bulk.failed', 'Failed') },
  } as const
  return (
    <ul className="divide-y">
      {results.map(({ templateId, status, reason }) => (
        <li key={templateId} className="flex items-center gap-3 py-2 text-sm">
          <div className="min-w-0 flex-1">
            <p className="truncate font-medium">{targets.find(({ id }) => id === templateId)?.name}</p>
            {reason && <p className="text-xs text-muted-foreground">{reason}</p>}
          </div>
          <StatusBadge status={status} variant={states[status].tone} label={states[status].label} />
        </li>
      ))}
    </ul>
  )
}

type ChoiceProps = { chosen: Target[]; onChange: (chosen: Target[]) => void }

function TemplateChoice({ chosen, onChange }: ChoiceProps) {
  const { t } = useTranslation('rules')
  const { designId } = useCanvasEditor()
  const [search, setSearch] = useState('')
  const { query, templates } = useTemplates({ ...galleryStart, category: 'own', search })
  // The open one is changed here, by its own menu.
  const offered = templates.filter(({ id, isOwn }) => isOwn && id !== designId)
  const isChosen = (id: string) => chosen.some((one) => one.id === id)
  const found = offered.filter(({ id }) => isChosen(id)).length
  return (
    <div className="grid gap-2">
      <SearchField label={t('bulk.search', 'Search templates')} value={search} onChange={setSearch} />
      <QueryView query={query} size="panel">
        {() => (
          <div className="grid max-h-72 gap-3 overflow-y-auto p-1">
            {offered.length > 1 && (
              <Checkbox
                label={t('bulk.all', 'All of them')}
                value={found === offered.length ? true : found > 0 ? 'mixed' : false}
                onChange={(isOn) =>
                  onChange([
                    ...chosen.filter(({ id }) => !offered.some((one) => one.id === id)),
                    ...(isOn ? offered.map(({ id, name }) => ({ id, name })) : []),
                  ])
                }
              />
            )}
            {offered.map(({ id, name }) => (
              <Checkbox
                key={id}
                label={name}
                value={isChosen(id)}
                onChange={(isOn) => onChange(isOn ? [...chosen, { id, name }] : chosen.filter((one) => one.id !== id))}
              />
            ))}
            {offered.length === 0 && (
              <p className="text-sm text-muted-foreground">{t('bulk.none', 'No other templates match')}</p>
            )}
            {query.hasNextPage && (
              <Button size="sm" loading={query.isFetchingNextPage} onClick={() => void query.fetchNextPage()}>
                {t('bulk.more', 'More templates')}
              </Button>
            )}
          </div>
        )}
      </QueryView>
    </div>
  )
}

/** Gives the same rules to several templates of the workspace. */
export function BulkApplyProfileDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('rules')
  const { effectiveWorkspaceId: workspaceId } = useCanvasEditor()
  const queryClient = useQueryClient()
  const { data: profiles = [] } = useQuery(profilesQuery(workspaceId))
  const { payload } = usePermissionClipboard()
  const { lastUsedProfileId, remember } = useLastUsedProfile(workspaceId)
  const [wanted, setWanted] = useState<string>()
  const [mode, setMode] = useState<MergeMode>('merge')
  const [targets, setTargets] = useState<Target[]>([])
  const known = [wanted, lastUsedProfileId].find((id) => id === pasted || profiles.some((one) => one.id === id))
  const source = known ?? profiles[0]?.id ?? (payload && pasted)
  const profile = profiles.find(({ id }) => id === source)
  const rules: AppliedRules | undefined = profile ?? (source === pasted ? payload : undefined)

  const { mutate, data, isPending } = useMutation({
    mutationFn: async ({ projectPerms, defaultElementPerms, pagePerms, elementRules }: AppliedRules) => {
      const body = { projectPerms, defaultElementPerms, pagePerms, elementRules }
      const { results } = await callFunction('apply-template-rules', { body, options: { mode }, targets })
      const explained = ({ reason, ...result }: Result) =>
        reason ? translateRefusal(reason).then((words) => ({ ...result, reason: words })) : Promise.resolve(result)
      return Promise.all<Result>(results.map(explained))
    },
    onSuccess: (results) => {
      if (profile) remember(profile.id)
      void queryClient.invalidateQueries({ queryKey: ['templates'] })
      void queryClient.invalidateQueries({ queryKey: ['template-content'] })
      const withStatus = (status: Result['status']) => results.filter((one) => one.status === status)
      const application = {
        workspaceId,
        profileId: profile?.id,
        profileVersion: profile?.version,
        sourceTemplateId: profile ? undefined : payload?.sourceTemplateId,
        targetTemplateIds: withStatus('success').map(({ templateId }) => templateId),
        mergeMode: mode,
        diffSummary: {
          attempted: targets.length,
          successes: withStatus('success').length,
          errors: withStatus('error').length,
          skipped: withStatus('skipped').length,
        },
      }
      recordApplication(application).catch((error: unknown) =>
        console.error('Failed to record bulk application:', error),
      )
    },
    meta: { failureTitle: t('bulk.notApplied', 'The rules could not be applied') },
  })

  if (data) {
    return (
      <Dialog
        title={t('bulk.done', '{{number}} of {{all}} templates changed', {
          number: data.filter(({ status }) => status === 'success').length,
          all: data.length,
        })}
        onClose={onClose}
        footer={<Button onClick={onClose}>{t('bulk.close', 'Done')}</Button>}
      >
        <Results results={data} targets={targets} />
      </Dialog>
    )
  }
  return (
    <Dialog
      title={t('bulk.title', 'Apply rules to several templates')}
      text={t('bulk.text', 'Each template gets all of the rules or stays as it is. Its versions let you go back.')}
      onClose={onClose}
      action={{
        label: t('bulk.apply', {
          count: targets.length,
          defaultValue_one: 'Apply to {{count}} template',
          defaultValue_other: 'Apply to {{count}} templates',
        }),
        disabled: !rules || targets.length === 0,
        loading: isPending,
        onClick: () => rules && mutate(rules),
      }}
    >
      <div className="grid gap-4">
        <Select
          label={t('bulk.profile', 'Rules')}
          placeholder={t('bulk.noProfile', 'Save a profile or copy rules first')}
          options={[
            ...profiles.map(({ id, name }) => ({ value: id, label: name })),
            ...(payload
              ? [{ value: pasted, label: t('bulk.copied', 'Copied from “{{name}}”', { name: payload.name }) }]
              : []),
          ]}
          value={source}
          onChange={setWanted}
        />
        <ModeChoice value={mode} onChange={setMode} />
        <TemplateChoice chosen={targets} onChange={setTargets} />
      </div>
    </Dialog>
  )
}
