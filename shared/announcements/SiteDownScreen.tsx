import { LogOut, RotateCw } from 'lucide-react'
import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { useSignOut } from '~/packages/core/identity/useSignOut'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'
import { AppLogoMark } from '~/shared/ui/AppLogoMark'
import { Button } from '~/shared/ui/Button'
import { AnnouncementLink } from './AnnouncementLink'
import type { PlatformAnnouncement } from './announcements'
import { recordAnnouncementView } from './announcementsData'

/** What stands in place of the application. */
export function SiteDownNotice({ notice }: { notice: PlatformAnnouncement }) {
  const { title, content, image_url, cta_text, cta_url } = notice
  return (
    <>
      <AppLogoMark size={40} />
      {image_url && <img src={image_url} alt="" className="max-h-60 max-w-full rounded-lg" />}
      <h1 className="heading mt-4 text-2xl">{title}</h1>
      {content && <p className="max-w-form text-lg whitespace-pre-line text-muted-foreground">{content}</p>}
      {cta_text && cta_url && <AnnouncementLink href={cta_url} label={cta_text} />}
    </>
  )
}

export function SiteDownScreen({ notice }: { notice: PlatformAnnouncement }) {
  const { t } = useTranslation('common')
  const signOut = useSignOut()
  const navigate = useNavigate()
  useEffect(() => {
    if (!notice.is_preview) recordAnnouncementView(notice.id)
  }, [notice])
  const canEnd = opensArea(useOmnarContext().operatorAreas, 'announcements')
  return (
    <main className="flex min-h-dvh flex-col items-center justify-center gap-4 bg-background px-6 py-12 text-center">
      <SiteDownNotice notice={notice} />
      <div className="mt-4 flex flex-wrap justify-center gap-2">
        <Button variant="ghost" icon={LogOut} loading={false} onClick={() => signOut()}>
          {t('nav:signOut', 'Sign out')}
        </Button>
        {/* Whoever runs the platform has to get where it ends. */}
        {canEnd && (
          <Button onClick={() => void navigate('/super-admin/announcements')}>
            {t('siteDown.console', 'Go to announcements')}
          </Button>
        )}
        <Button variant="primary" icon={RotateCw} onClick={() => location.reload()}>
          {t('tryAgain', 'Try again')}
        </Button>
      </div>
    </main>
  )
}
