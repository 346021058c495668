import { ChevronsUpDown } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { addressOfPage, adminPages, type AdminPageId } from './adminPages'

type Props = Omit<ComponentProps<typeof Page>, 'title' | 'beside'> & { id: AdminPageId }

/** A page of the console. On phones, where no panel lists the others, its head does. */
export function AdminPage({ id, ...props }: Props) {
  const { t } = useTranslation('mailAdmin')
  const isPhone = useIsMobile()
  const pages = adminPages.map((page) => ({
    label: t(page.label.key, page.label.english),
    icon: page.icon,
    checked: page.id === id,
    href: addressOfPage(page.id),
  }))
  return (
    <Page
      {...props}
      title={pages.find(({ checked }) => checked)?.label ?? ''}
      beside={
        isPhone && (
          <DropdownMenu
            align="start"
            trigger={<IconButton icon={ChevronsUpDown} label={t('pages', 'Pages')} />}
            entries={pages}
          />
        )
      }
    />
  )
}
