import { AnnouncementBanner } from '~/shared/announcements/AnnouncementBanner'

/** What the platform tells everybody who is meant, above the page. */
export const PlatformBanner = () => <AnnouncementBanner />
