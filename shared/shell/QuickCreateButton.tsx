import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { localText, readJson } from '~/packages/db/textStore'
import { useAllFeatures, type OfferedCreateEntry } from '~/shared/nav/featureContext'
import { isNavItemVisible } from '~/shared/nav/navItems'
import { currentPageActions } from '~/shared/nav/pageActions'
import { useBeginRecord } from '~/shared/nav/newRecord'
import { useNavVisibility } from '~/shared/nav/useNavVisibility'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { useShortcut } from '~/shared/ui/useShortcut'

const lastUsedKey = 'zorvex:last_created'

/** What this person may make. The three used last come first. */
export function QuickCreateButton() {
  const { t } = useTranslation('common')
  const [isOpen, setOpen] = useState(false)
  const begin = useBeginRecord()
  const { create, complete } = useAllFeatures(isOpen)
  const visibility = useNavVisibility()
  const [lastUsed, setLastUsed] = useState(() => readJson<string[]>(localText.get(lastUsedKey)) ?? [])
  const allowed = create.filter((entry) => isNavItemVisible(entry, visibility))
  const recent = lastUsed.flatMap((href) => allowed.filter((entry) => entry.href === href))
  const rest = allowed.filter((entry) => !recent.includes(entry))

  const start = (entry: OfferedCreateEntry) => {
    const { href } = entry
    const used = [href, ...lastUsed.filter((other) => other !== href)].slice(0, 3)
    setLastUsed(used)
    localText.set(lastUsedKey, JSON.stringify(used))
    begin(entry)
  }
  const item = (entry: OfferedCreateEntry) => ({
    label: t(entry.label.key, entry.label.english),
    icon: entry.icon,
    onSelect: () => start(entry),
  })
  const isUseless = visibility.isWithoutWorkspace || (!complete && allowed.length === 0)
  useShortcut('C', () => {
    // On a page that makes one thing above all, the key means that.
    const ofPage = currentPageActions().find(({ shortcut }) => shortcut === 'C')
    if (ofPage) ofPage.onSelect()
    else setOpen(!isUseless)
  })

  if (isUseless) return null
  return (
    <DropdownMenu
      isOpen={isOpen}
      onOpenChange={setOpen}
      trigger={
        <IconButton
          icon={Plus}
          iconSize={18}
          variant="primary"
          label={t('i18n.createNew', 'Create new')}
          shortcut="C"
          data-tour="quick-create"
        />
      }
      entries={[...recent.map(item), 'line', ...rest.map(item)]}
    />
  )
}
