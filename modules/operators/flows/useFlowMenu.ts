/*
 * Builds the menu of the open flow: links to its pages for each preset that uses it, renaming,
 * switching on or off, the choice of screens and people, and deleting. Switching and deleting go
 * straight to the mutations in acts, after a question where one is due. The choices of screens and
 * people go to onDefinition instead, so they change the definition that the caller holds and
 * nothing is stored here. Renaming is left to the caller.
 */
import { CirclePause, CirclePlay, PanelsTopLeft, Pencil, Trash2 } from 'lucide-react'
import {
  flowScreens,
  flowVariants,
  type FlowDefinition,
  type FlowScreen,
  type FlowVariant,
} from '~/modules/auth/services/flows/flowDefinition'
import type { OnboardingFlow, Preset } from '~/modules/operators/services/beginnings/presetsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { sectionGroups, withToggled } from './flowSections'
import type { useFlows } from './useFlows'

type Wish = {
  flow: OnboardingFlow
  definition: FlowDefinition
  /** The presets that name the flow. */
  users: Preset[]
  acts: ReturnType<typeof useFlows>
  onDefinition: (definition: FlowDefinition) => void
  onRename: () => void
  onDeleted: () => void
}

/** What else can be done with the flow that is open. */
export function useFlowMenu({ flow, definition, users, acts, onDefinition, onRename, onDeleted }: Wish): MenuEntry[] {
  const { t, i18n } = useTranslation('flows')
  const name = flow.display_name ?? flow.flow_key
  const names = new Intl.ListFormat(i18n.language).format(users.map((one) => one.display_name ?? one.preset_key))
  // Empty when no preset uses the flow. The question before deleting relies on that to leave the
  // sentence out.
  const inUse =
    users.length > 0
      ? t('inUse', 'These presets use it: {{names}}. People who sign up with them then see the standard texts.', {
          names,
        })
      : ''

  const switchOff = async () => {
    // With no users the check ends at the first condition and the flow is switched off without a
    // question.
    const isMeant =
      users.length === 0 ||
      (await askToConfirm({
        title: t('offAsk', 'Switch {{name}} off?', { name }),
        text: inUse,
        action: t('off', 'Switch off'),
      }))
    if (isMeant) acts.change.mutate({ id: flow.id, is_active: false })
  }
  // Asks even when nobody uses the flow, unlike switching off. An unused flow gets the sentence
  // about undoing alone, as filter drops the empty one.
  const askToDelete = async () => {
    const isMeant = await askToConfirm({
      title: t('deleteAsk', 'Delete {{name}}?', { name }),
      text: [inUse, t('deleteText', 'This cannot be undone.')].filter(Boolean).join(' '),
      action: t('delete', 'Delete'),
      danger: true,
    })
    // The caller is told after the deletion has succeeded, so a failure leaves the editor open.
    if (isMeant) acts.remove.mutate(flow, { onSuccess: onDeleted })
  }
  // The record type requires a name for every member of FlowScreen, so adding a screen there fails
  // to compile until it is named here. The log-in and sign-up screens can be switched although
  // they have no section of texts.
  const screenNames: Record<FlowScreen, string> = {
    login: t('screenName.login', 'Log in'),
    signup: t('screenName.signup', 'Sign up'),
    verify: t('presetFlow.sections.verify', 'Verify email screen'),
    confirm: t('presetFlow.sections.confirm', 'Confirm / link processing screen'),
    transition: t('presetFlow.sections.transition', 'Transition screen'),
  }
  // Uses the group names of the section list, so both places call the people the same. A variant
  // without a group appears under its own id.
  const nameOf = (variant: FlowVariant) => {
    const group = sectionGroups.find((one) => one.variant === variant)
    return group ? t(group.name.key, group.name.english) : variant
  }
  /** Each page of the way in, in the saved words. Presets say whose people get them. */
  const pagesOf = ({ preset_key, display_name, brand }: Preset) => ({
    label:
      users.length === 1
        ? t('allPages', 'All pages as people see them')
        : t('allPagesOf', 'All pages of {{name}}', { name: display_name ?? preset_key }),
    icon: PanelsTopLeft,
    href: `/auth/flow?${new URLSearchParams({ onboarding: 'v2', su: '1', brand: brand ?? '', preset: preset_key })}`,
  })
  // The order here is the order of the menu. For a system flow the last two entries are false, so
  // it has neither the line nor the deletion.
  return [
    ...users.map(pagesOf),
    { label: t('rename', 'Rename…'), icon: Pencil, onSelect: onRename },
    flow.is_active
      ? { label: t('offIt', 'Switch off…'), icon: CirclePause, onSelect: () => void switchOff() }
      : {
          label: t('on', 'Switch on'),
          icon: CirclePlay,
          // Needs no question, as the warning about presets concerns switching off.
          onSelect: () => acts.change.mutate({ id: flow.id, is_active: true }),
        },
    { heading: t('servedScreens', 'Screens with these words') },
    ...flowScreens.map((screen) => ({
      label: screenNames[screen],
      checked: definition.screens?.includes(screen) ?? true,
      // Without a list all screens are ticked. Unticking one writes down the remaining ones, and
      // ticking it again removes the list.
      onSelect: () => onDefinition({ ...definition, screens: withToggled(definition.screens, screen, flowScreens) }),
    })),
    { heading: t('servedPeople', 'Who sees them') },
    ...flowVariants.map((variant) => ({
      label: nameOf(variant),
      checked: definition.variants?.includes(variant) ?? true,
      // Works like the screens above, on the list of variants.
      onSelect: () =>
        onDefinition({ ...definition, variants: withToggled(definition.variants, variant, flowVariants) }),
    })),
    !flow.is_system && 'line',
    !flow.is_system && {
      label: t('deleteIt', 'Delete…'),
      icon: Trash2,
      danger: true,
      // The promise is dropped on purpose, because the handler gives nothing back to the menu.
      onSelect: () => void askToDelete(),
    },
  ]
}
