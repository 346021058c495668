/*
 * Builds the texts and app lists of the confirmation dialogs that stand before changes to apps.
 * Each function returns plain data and switches nothing: the `run` handed in travels along
 * unchanged, for the dialog to call. App ids become names through `nameOf`, and the small helpers
 * at the top keep headings, counts and button labels alike across the questions.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AppChangeConfirmation } from './AppChangeDialog'

/**
 * The work to do after a yes. It is a function and not a promise, because a promise would mean
 * that the switching had already begun.
 */
type Run = () => Promise<unknown>
type Group = AppChangeConfirmation['groups'][number]

/** What is asked before several apps change, or one that everybody needs. */
export function useAppQuestions(nameOf: (id: string) => string) {
  const { t } = useTranslation('admin')
  // Answers a list of one group or none, so that callers can spread several together. No ids means
  // no group, which spares the dialog a heading with '(0)' and nothing under it.
  const group = (heading: string, ids: string[], intent: Group['intent']): Group[] =>
    ids.length > 0 ? [{ heading, apps: ids.map(nameOf), intent }] : []
  const disabling = (ids: string[]) =>
    group(t('apps.ask.disabling', 'Apps being disabled ({{count}})', { count: ids.length }), ids, 'disable')
  // The count picks the wording: one id gives 'Disable 1 app', three give 'Disable 3 apps'.
  const disableLabel = (ids: string[]) =>
    t('apps.ask.disable', {
      count: ids.length,
      defaultValue_one: 'Disable {{count}} app',
      defaultValue_other: 'Disable {{count}} apps',
    })
  return {
    // Concerns a single app, so it names the app in the text instead of counting. Its group is
    // never empty, since it is built from that one id.
    core: (id: string, run: Run): AppChangeConfirmation => ({
      title: t('apps.ask.core', 'Disable core platform feature?'),
      description: t(
        'apps.ask.coreText',
        '"{{name}}" is a core platform feature. Disabling it will immediately hide it from all workspace members. Re-enabling is possible but requires explicit action.',
        { name: nameOf(id) },
      ),
      groups: group(
        t('apps.ask.coreHidden', 'These workspace surfaces will be hidden until re-enabled'),
        [id],
        'disable',
      ),
      confirmLabel: t('apps.ask.coreDisable', 'Disable core feature'),
      destructive: true,
      run,
    }),
    // The only question here that is never marked destructive, as it takes nothing away.
    enableAll: (ids: string[], run: Run): AppChangeConfirmation => ({
      title: t('apps.ask.enableAll', 'Enable all apps?'),
      description: t('apps.ask.enableAllText', {
        count: ids.length,
        defaultValue_one:
          'This will enable {{count}} app for this workspace. All enabled apps become immediately accessible to workspace members.',
        defaultValue_other:
          'This will enable {{count}} apps for this workspace. All enabled apps become immediately accessible to workspace members.',
      }),
      groups: group(t('apps.ask.enabling', 'Apps being enabled ({{count}})', { count: ids.length }), ids, 'enable'),
      confirmLabel: t('apps.ask.enable', {
        count: ids.length,
        defaultValue_one: 'Enable {{count}} app',
        defaultValue_other: 'Enable {{count}} apps',
      }),
      destructive: false,
      run,
    }),
    // `kept` is for display only: those apps are listed as neutral and do not enter the count on
    // the button. With three ids and two kept apps the button says 'Disable 3 apps', and a second
    // heading ends in '(2)'. With no kept apps that second group drops out.
    disableAll: (ids: string[], kept: string[], run: Run): AppChangeConfirmation => ({
      title: t('apps.ask.disableAll', 'Disable all apps?'),
      description: t('apps.ask.disableAllText', {
        count: ids.length,
        defaultValue_one:
          'This will immediately disable {{count}} app. Workspace members will lose access to these apps and their navigation items right away.',
        defaultValue_other:
          'This will immediately disable {{count}} apps. Workspace members will lose access to these apps and their navigation items right away.',
      }),
      groups: [
        ...disabling(ids),
        ...group(
          t('apps.ask.protected', 'Protected — staying enabled ({{count}})', { count: kept.length }),
          kept,
          'neutral',
        ),
      ],
      confirmLabel: disableLabel(ids),
      destructive: true,
      run,
    }),
    // `section` goes into the texts as it is, without a lookup such as `nameOf`, so the caller
    // passes the title to be read and not an id.
    disableSection: (section: string, ids: string[], run: Run): AppChangeConfirmation => ({
      title: t('apps.ask.disableSection', 'Disable all {{section}} apps?', { section }),
      description: t('apps.ask.disableSectionText', {
        count: ids.length,
        section,
        defaultValue_one:
          'This will immediately disable {{count}} app in the {{section}} section. Workspace members will lose access to these apps right away.',
        defaultValue_other:
          'This will immediately disable {{count}} apps in the {{section}} section. Workspace members will lose access to these apps right away.',
      }),
      groups: disabling(ids),
      confirmLabel: disableLabel(ids),
      destructive: true,
      run,
    }),
    // The ids have to be chosen beforehand; nothing here checks that their menu items are hidden.
    // The text claims it, so another list would make the question untrue.
    disableInvisible: (ids: string[], run: Run): AppChangeConfirmation => ({
      title: t('apps.ask.disableInvisible', 'Disable apps with no visible items?'),
      description: t('apps.ask.disableInvisibleText', {
        count: ids.length,
        defaultValue_one:
          '{{count}} app is enabled but all their navigation items are hidden. Disabling these apps removes them from the workspace entirely. Members will lose access immediately.',
        defaultValue_other:
          '{{count}} apps are enabled but all their navigation items are hidden. Disabling these apps removes them from the workspace entirely. Members will lose access immediately.',
      }),
      groups: disabling(ids),
      confirmLabel: disableLabel(ids),
      destructive: true,
      run,
    }),
    // The description is put together from up to three sentences. An empty half yields `false`,
    // which the filter drops before joining. Two apps to enable and none to disable give the
    // opening sentence plus '2 apps will be enabled.', one group, and no destructive mark. As soon
    // as one app is to be disabled, its sentence and group appear and the question becomes
    // destructive. With both lists empty only the opening sentence is left, and no groups.
    preset: (name: string, enable: string[], disable: string[], run: Run): AppChangeConfirmation => ({
      title: t('apps.ask.preset', 'Apply "{{name}}" preset?', { name }),
      description: [
        t('apps.ask.presetText', 'This will reconfigure which apps are enabled for this workspace.'),
        enable.length > 0 &&
          t('apps.ask.presetEnables', {
            count: enable.length,
            defaultValue_one: '{{count}} app will be enabled.',
            defaultValue_other: '{{count}} apps will be enabled.',
          }),
        disable.length > 0 &&
          t('apps.ask.presetDisables', {
            count: disable.length,
            defaultValue_one: '{{count}} app will be disabled and members will immediately lose access to them.',
            defaultValue_other: '{{count}} apps will be disabled and members will immediately lose access to them.',
          }),
      ]
        .filter(Boolean)
        .join(' '),
      groups: [
        ...group(t('apps.ask.presetEnabling', 'Enabling ({{count}})', { count: enable.length }), enable, 'enable'),
        ...group(t('apps.ask.presetDisabling', 'Disabling ({{count}})', { count: disable.length }), disable, 'disable'),
      ],
      confirmLabel: t('apps.ask.apply', 'Apply preset'),
      destructive: disable.length > 0,
      run,
    }),
  }
}
