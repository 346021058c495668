import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { Tabs } from '~/shared/ui/Tabs'
import { SharePeople, type SharePeopleProps } from './SharePeople'

/** What the shared thing's own module adds, such as its links. */
export type ShareTab = { value: string; label: string; count?: number; content: ReactNode }

type Props = Omit<SharePeopleProps, 'below'> & {
  /** Below the people, with a way to the tabs. */
  below?: (open: (tab: string) => void) => ReactNode

  /** Names the thing: "Share “Autumn glazes”". */
  title: string
  tabs?: ShareTab[]
  /** Where it opens; the people without it. */
  firstTab?: string
  onClose: () => void
}

/** The one dialog that shares things of every module. */
export function ShareDialog({ title, tabs = [], firstTab = 'people', below, onClose, ...people }: Props) {
  const { t } = useTranslation('common')
  const [chosen, setChosen] = useState(firstTab)
  const own = tabs.find((tab) => tab.value === chosen)
  return (
    <Dialog title={title} onClose={onClose}>
      {tabs.length === 0 ? (
        <SharePeople {...people} below={below?.(setChosen)} />
      ) : (
        // As high for every tab, so that nothing moves when another one is chosen.
        <div className="-mx-6 flex h-[min(34rem,70dvh)] flex-col gap-5">
          <div className="shrink-0 px-6">
            <Tabs
              variant="segmented"
              label={title}
              value={chosen}
              onChange={setChosen}
              tabs={[{ value: 'people', label: t('sharing.peopleTab', 'People') }, ...tabs]}
            />
          </div>
          <div className="min-h-0 flex-1 overflow-y-auto px-6 pb-1">
            {own?.content}
            {/* Whom one has picked stays while another tab is looked at. */}
            <div hidden={!!own}>
              <SharePeople {...people} below={below?.(setChosen)} />
            </div>
          </div>
        </div>
      )}
    </Dialog>
  )
}
