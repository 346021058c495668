/*
 * Offers the journey templates in a dialog and stores a new journey built from the chosen one. On
 * pressing create, the registered apps are joined with their words and their pages, buildJourney
 * turns them into steps and questions, and one backend call stores it all. After that the journeys
 * are refreshed, the caller learns the id, and the dialog closes.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { useAppWords } from '~/shared/apps/useAppWords'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { useCaller } from '~/shared/records/useCaller'
import { Dialog } from '~/shared/ui/Dialog'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { appsQuery } from './onboardingData'
import { buildJourney, journeyTemplates, type TemplateId } from './templates'

type Props = { onClose: () => void; onCreated: (id: string) => void }

/** Makes a journey from a template, for the apps that the workspace uses. */
export function NewJourney({ onClose, onCreated }: Props) {
  const { t } = useTranslation('journeys')
  const caller = useCaller()
  const refresh = useTableRefresh()
  const { currentWorkspace } = useCurrentWorkspace()
  const { isAppEnabled } = useModuleAccess()
  const { navigation } = useAllFeatures()
  // The create button stays disabled until this list and the texts of the apps have arrived.
  // Without that, the fallback to an empty list would build a journey that knows of no apps.
  const { data: registry } = useQuery(appsQuery())
  const wordsOf = useAppWords()
  // The journey keeps the names of the apps, which nothing here shows.
  const hasNames = useTextsReady('apps')
  // Made once when the dialog opens, not on each press. A second try after a failure sends the
  // same id, and onCreated can name the journey without reading anything back from the call.
  const [id] = useState(() => crypto.randomUUID())
  const [template, setTemplate] = useState<TemplateId>('medium')
  const create = useMutation({
    mutationFn: async () => {
      const all = (registry ?? []).map((app) => {
        const { name, description } = wordsOf(app)
        // The first navigation entry of the app gives its page. An app without an entry gets an
        // undefined href and is filtered out of apps below, but stays in all.
        const href = navigation.find(({ appId }) => appId === app.id)?.href
        return { id: app.id, name, description: description ?? '', href }
      })
      // An app without a page has nothing to look at.
      const apps = all.filter((app) => app.href && isAppEnabled(app.id))
      // The builder gets both lists: apps has those with a page that are enabled here, all has
      // each registered app. Steps and questions are taken out of the result because the call
      // takes them as parameters of their own; what remains is the journey itself.
      const { steps, questions, ...journey } = buildJourney(template, currentWorkspace?.name ?? '', apps, all)
      await backendClient
        .rpc('create_journey', {
          p_workspace_id: caller().workspaceId,
          p_id: id,
          p_journey: journey,
          p_steps: steps as Json,
          p_questions: questions,
        })
        .throwOnError()
    },
    // Runs only if the call went through, since throwOnError turns an error in the answer into a
    // rejection. The refresh is awaited before onCreated, which may lead to a screen that shows
    // the new journey.
    onSuccess: async () => {
      showToast({ title: t('created', 'Journey created') })
      await refresh('onboarding_journeys')
      onCreated(id)
      onClose()
    },
    meta: { failureTitle: t('notCreated', 'The journey could not be created') },
  })
  return (
    <Dialog
      title={t('new', 'New Journey')}
      onClose={onClose}
      action={{
        label: t('create', 'Create journey'),
        loading: create.isPending,
        disabled: !registry || !hasNames,
        onClick: () => create.mutate(),
      }}
    >
      <RadioGroup<TemplateId>
        label={t('template.title', 'Template')}
        value={template}
        onChange={setTemplate}
        options={(Object.keys(journeyTemplates) as TemplateId[]).map((value) => {
          const { name, description } = journeyTemplates[value]
          return { value, label: t(name.key, name.english), note: t(description.key, description.english) }
        })}
      />
    </Dialog>
  )
}
