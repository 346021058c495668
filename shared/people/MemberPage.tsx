import { Eye } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useIsStaff } from '~/packages/core/rights/useIsStaff'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { Page } from '~/shared/ui/Page'
import { ownHrAddress } from './employee'
import { setMemberView, useMemberView } from './memberView'
import { useHrRights } from './useHrRights'

type Props = Omit<ComponentProps<typeof Page>, 'path'> & {
  /** The first page leads nowhere back. */
  isFirst?: boolean
}

/** A page of My HR. Whoever looks at it in place of a member is told so, and finds the way back. */
export function MemberPage({ isFirst, children, ...page }: Props) {
  const { t } = useTranslation('myHr')
  const { isStaff, isLoading } = useIsStaff()
  const hasMyHr = isStaff || isLoading
  return (
    <Page
      width="form"
      {...page}
      path={isFirst || !hasMyHr ? undefined : <BackToList href={ownHrAddress} label={t('back', 'Go to My HR')} />}
    >
      <MemberViewBanner />
      {children}
    </Page>
  )
}

function MemberViewBanner() {
  const { t } = useTranslation('myHr')
  const navigate = useNavigate()
  const isOn = useMemberView()
  const { runsHr } = useHrRights()
  if (!isOn) return null
  return (
    <div className="mb-5 flex flex-wrap items-center gap-3 rounded-md bg-amber-soft px-4 py-2.5 text-sm text-amber-text">
      <Eye size={16} aria-hidden />
      <p className="min-w-0 flex-1">
        <b className="font-semibold">{t('view.title', 'Member View')}</b>{' '}
        {t('view.text', "— You're previewing what a team member sees")}
      </p>
      <Button
        size="sm"
        onClick={() => {
          setMemberView(false)
          void navigate(runsHr ? '/hr' : '/home')
        }}
      >
        {t('view.leave', 'Back to Admin')}
      </Button>
    </div>
  )
}
