/*
 * Lets one screen be picked for editing, as a list of buttons or, where space is short, as a
 * select. Both read the same fixed groups of sections and report the chosen section through
 * onOpen, while the caller keeps which one is open. Screens that the definition does not serve are
 * marked as hidden but can still be opened.
 */
import { servesScreen, type FlowDefinition } from '~/modules/auth/services/flows/flowDefinition'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { CountBadge } from '~/shared/ui/CountBadge'
import { Select } from '~/shared/ui/Select'
import { changedTexts, sectionGroups, type EditorSection } from './flowSections'

type Props = { definition: FlowDefinition; openId: string; onOpen: (section: EditorSection) => void }

/** The screens by who sees them, with how many of their texts the flow changes. */
export function SectionList({ definition, openId, onOpen }: Props) {
  const { t } = useTranslation('flows')
  return (
    <nav aria-label={t('screens', 'Screens')} className="grid gap-5">
      {sectionGroups.map(({ variant, name, sections }) => (
        <section key={variant}>
          <h2 className="px-2.5 pb-1.5 text-xs font-medium text-muted-foreground">{t(name.key, name.english)}</h2>
          {sections.map((section) => {
            // Asked for the pair of people and screen, since a definition can leave out either.
            const isServed = servesScreen(definition, variant, section.screen)
            // With two of the three texts of a verify screen filled in, this is 2. A count of 0
            // draws no badge, and a hidden screen shows its note instead of the count.
            const count = changedTexts(definition, section)
            return (
              <button
                key={section.id}
                type="button"
                aria-current={section.id === openId ? 'page' : undefined}
                onClick={() => onOpen(section)}
                className={classes(
                  'ring-inset-focus flex h-8 w-full items-center gap-2 rounded-md px-2.5 text-start text-sm',
                  section.id === openId ? 'bg-primary-soft font-medium' : 'hover:bg-hover',
                  !isServed && 'text-muted-foreground',
                )}
              >
                <span className="min-w-0 flex-1 truncate">{t(section.labelKey, section.label)}</span>
                {isServed ? (
                  count > 0 && <CountBadge count={count} />
                ) : (
                  <span className="text-xs font-normal">{t('hidden', 'hidden')}</span>
                )}
              </button>
            )
          })}
        </section>
      ))}
    </nav>
  )
}

/** The same where there is no room for a list. */
export function SectionChoice({ definition, openId, onOpen }: Props) {
  const { t } = useTranslation('flows')
  // Flattens the groups but keeps the group beside each section, because the options need its
  // name. The three groups hold 3, 1 and 3 sections, which makes seven options in the same order
  // as the list.
  const sections = sectionGroups.flatMap((group) => group.sections.map((section) => ({ section, group })))
  return (
    <Select
      label={t('screen', 'Screen')}
      options={sections.map(({ section, group }) => ({
        value: section.id,
        label: t(section.labelKey, section.label),
        group: t(group.name.key, group.name.english),
        note: servesScreen(definition, section.variant, section.screen) ? undefined : t('hidden', 'hidden'),
      }))}
      value={openId}
      onChange={(id) => {
        // The select hands back an id, while onOpen needs the section itself. An id without a
        // match changes nothing.
        const found = sections.find(({ section }) => section.id === id)
        if (found) onOpen(found.section)
      }}
    />
  )
}
