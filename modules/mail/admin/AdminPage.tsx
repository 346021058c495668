import type { ComponentProps } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { Page } from '~/shared/ui/Page'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { addressOfPage, adminPages, type AdminPageId } from './adminPages'

type Props = Omit<ComponentProps<typeof Page>, 'title' | 'beside'> & { id: AdminPageId }

/** A page of the console. On phones, where no panel lists the others, its head does. */
export function AdminPage({ id, ...props }: Props) {
  const { t } = useTranslation('mailAdmin')
  const navigate = useNavigate()
  const isPhone = useIsMobile()
  const names = adminPages.map((page) => ({ value: page.id, label: t(page.label.key, page.label.english) }))
  return (
    <Page
      {...props}
      title={names.find(({ value }) => value === id)?.label ?? ''}
      beside={
        isPhone && (
          <DropdownSelect
            label={t('pages', 'Pages')}
            align="start"
            options={names}
            value={id}
            onChange={(page) => void navigate(addressOfPage(page))}
          />
        )
      }
    />
  )
}
