import { Ellipsis } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ButtonSize } from './Button'
import { DropdownMenu } from './DropdownMenu'
import { IconButton } from './IconButton'
import { shownEntries, type MenuEntry } from './menuEntries'

type Props = {
  entries: MenuEntry[]
  /** Whose menu it is, where others stand beside it: "More for Nordhem Living". */
  name?: string
  /** In place of these words. */
  label?: string
  size?: ButtonSize
  loading?: boolean
}

/** What else can be done, behind three dots; nothing where that is nothing. */
export function MoreMenu({ entries, name, label, ...button }: Props) {
  const { t } = useTranslation('common')
  const words = label ?? (name === undefined ? t('more', 'More') : t('moreFor', 'More for {{name}}', { name }))
  if (shownEntries(entries).length === 0) return null
  return <DropdownMenu trigger={<IconButton icon={Ellipsis} label={words} {...button} />} entries={entries} />
}
