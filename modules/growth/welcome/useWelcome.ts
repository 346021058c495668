import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { enabledApps } from '~/packages/core/rights/enabledApps'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { companyDetailsOf } from '~/packages/core/workspace/companyDetails'
import { backendClient } from '~/packages/db/backendClient'
import { useAppRegistryIds } from '~/shared/apps/appRegistry'
import { logoForPapers } from '~/shared/brand/storeLogo'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import type { CustomersOnboardingWizard } from './useCustomersOnboardingWizard'
import { changedBasics, firstStep, knownData, stepCount, welcomeSection, type CustomersOnboardingData } from './welcome'

type Workspace = NonNullable<ReturnType<typeof useCurrentWorkspace>['currentWorkspace']>

const nothing: Partial<CustomersOnboardingData> = {}

/** What the settings hold. Apps are chosen by switching them on. */
const choicesOf = ({ teamSize, importSources, enterpriseErpSystems }: CustomersOnboardingData) => ({
  teamSize,
  importSources,
  enterpriseErpSystems,
})

const notBasics = {
  teamSize: undefined,
  selectedApps: undefined,
  importSources: undefined,
  enterpriseErpSystems: undefined,
}

const stepIn = (stored: unknown) => (typeof stored === 'number' && stored > 0 && stored < stepCount ? stored : 0)

/** What was typed, but for what is stored as it stands there. */
const withoutStored = (typed: Partial<CustomersOnboardingData>, stored: Partial<CustomersOnboardingData>) =>
  Object.fromEntries(
    Object.entries(typed).filter(
      ([name, value]) => JSON.stringify(value) !== JSON.stringify(stored[name as keyof CustomersOnboardingData]),
    ),
  )

/** The wizard of a workspace: what is stored of it, with what was typed since. */
export function useWelcome(workspace: Workspace): CustomersOnboardingWizard {
  const queryClient = useQueryClient()
  const { session } = useOmnarSession()
  // Until the company has an address of its own, that of the person stands there.
  const [begun] = useState(() =>
    companyDetailsOf(workspace.settings.company_details).email ? nothing : { businessEmail: session?.email ?? '' },
  )
  const [typed, setTyped] = usePersistedState(`zorvex:customers_welcome:${workspace.id}`, begun)
  const { settings: stored, save } = useWorkspaceSettings(welcomeSection)
  const [movedTo, setMovedTo] = useState<number>()
  const { currentMembership } = useCurrentWorkspace()
  const { apps, isAllAppsIncluded } = enabledApps(currentMembership?.apps ?? [])
  const allApps = useAppRegistryIds()
  const appsOn = allApps.filter((id) => isAllAppsIncluded || apps.has(id))
  const known = knownData(workspace, appsOn)
  const data = { ...known, ...typed }
  const [start] = useState(() => stepIn(stored.currentStep) || firstStep(known))
  const currentStep = movedTo ?? start

  const refresh = () =>
    Promise.all(
      ['workspaces', 'omnar-context', 'setup-progress'].map((name) =>
        queryClient.invalidateQueries({ queryKey: [name] }),
      ),
    )
  return {
    data,
    updateData: (change) =>
      setTyped((now) => {
        const before = { ...known, ...now }
        const next = typeof change === 'function' ? change(before) : { ...before, ...change }
        const fields = Object.keys(next) as (keyof CustomersOnboardingData)[]
        return Object.fromEntries(fields.filter((name) => next[name] !== known[name]).map((name) => [name, next[name]]))
      }),
    currentStep,
    setCurrentStep: (step) => {
      setMovedTo(step)
      const choices = choicesOf(data)
      save.mutate(
        { ...choices, currentStep: step },
        // From now on they are read from the workspace, where another device may change them.
        { onSuccess: () => setTyped((now) => withoutStored(now, choices)) },
      )
    },
    saveBasics: async (only) => {
      const typedNow = only ? { ...known, [only]: data[only] } : data
      const isSameLogo = typedNow.logoUrl === known.logoUrl
      const logoUrl = isSameLogo
        ? known.logoUrl
        : await logoForPapers(data.logoUrl, workspace.id).catch(() => data.logoUrl)
      const { legal_name } = companyDetailsOf(workspace.settings.company_details)
      const { branding, company } = changedBasics({ ...typedNow, logoUrl }, known, legal_name)
      if (Object.keys(branding).length + Object.keys(company).length === 0) return
      const wish = { p_workspace_id: workspace.id, p_branding: branding, p_company: company }
      await backendClient.rpc('save_workspace_basics', wish).throwOnError()
      await refresh()
      setTyped((now) => withoutStored(now, { ...typedNow, ...notBasics }))
    },
    saveApps: async (presetKey) => {
      // Before the apps are read none seems to be chosen, and all would be switched off.
      if (allApps.length === 0) throw new Error('The apps are not known yet')
      const wish = { p_workspace_id: workspace.id, p_app_ids: data.selectedApps, p_preset_key: presetKey }
      await backendClient.rpc('choose_workspace_apps', wish).throwOnError()
      await refresh()
      setTyped(({ selectedApps: _chosen, ...others }) => others)
    },
    finish: async () => {
      // The next visit begins anew, and this one ends where it is.
      setMovedTo(currentStep)
      await save.mutateAsync({ ...choicesOf(data), currentStep: 0, finishedAt: new Date().toISOString() })
      await refresh()
      setTyped(nothing)
    },
  }
}
