import { ChevronDown, Minus, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { useIsMobile } from '~/shared/ui/useMatchMedia'

type Props = {
  /** "On the phone", with a green dot while somebody talks. */
  state: string
  isLive?: boolean
  /** Nobody's name follows. */
  isFlat?: boolean
  onFold?: () => void
  onClose?: () => void
  children?: ReactNode
}

export function PhoneHead({ state, isLive, isFlat, onFold, onClose, children }: Props) {
  const { t } = useTranslation('calls')
  const isMobile = useIsMobile()
  return (
    <div
      className={classes(
        'on-ink shrink-0 bg-frame px-4 pt-[max(.5rem,var(--safe-area-inset-top),var(--inset-top,0px))]',
        isFlat ? 'pb-2' : 'pb-4',
      )}
    >
      <header className="-me-2 flex h-9 items-center gap-2 text-sm text-muted-foreground md:h-8 md:text-xs">
        {isLive && <span className="size-2 rounded-full bg-green md:size-1.5" />}
        <output className="flex-1">{state}</output>
        {onFold && (
          <IconButton
            icon={isMobile ? ChevronDown : Minus}
            size={isMobile ? 'lg' : 'sm'}
            label={isMobile ? t('phone.back', 'Back to the page') : t('phone.fold', 'Minimize')}
            onClick={onFold}
          />
        )}
        {onClose && (
          <IconButton icon={X} size={isMobile ? 'lg' : 'sm'} label={t('common:close', 'Close')} onClick={onClose} />
        )}
      </header>
      {children}
    </div>
  )
}

type Who = { name: string; detail?: string | null; url?: string | null; end?: ReactNode }

export function PhonePartner({ name, detail, url, end }: Who) {
  return (
    <div className="mt-1 flex items-center gap-3">
      <Avatar name={name} url={url} size={36} />
      <span className="min-w-0 flex-1">
        <b className="block truncate text-lg font-semibold md:text-base">
          <bdi>{name}</bdi>
        </b>
        {detail && (
          <span className="block truncate text-sm text-muted-foreground">
            <bdi>{detail}</bdi>
          </span>
        )}
      </span>
      {end}
    </div>
  )
}
