import { Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MenuItem } from '~/shared/ui/menuEntries'

/** Leads from a list to what was deleted there, by the kind that the trash gives to it. */
export function useTrashEntry(kind: string): MenuItem {
  const { t } = useTranslation()
  return { label: t('nav:trash', 'Trash'), icon: Trash2, href: `/brand/dam/files/trash?kind=${kind}` }
}
