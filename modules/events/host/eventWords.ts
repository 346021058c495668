import {
  Camera,
  Images,
  type LucideIcon,
  Mail,
  Megaphone,
  MessageSquareQuote,
  MonitorPlay,
  ShoppingBag,
  UserPlus,
  Vote,
} from 'lucide-react'
import type { EventFeature, EventGoal } from '~/packages/core/events/socialEvents'
import { useTranslation } from '~/packages/core/languages/useTranslation'

type Goal = { id: EventGoal; icon: LucideIcon; label: string }

/** What a host may want of an event. */
export function useGoals(): Goal[] {
  const { t } = useTranslation('social')
  return [
    { id: 'collect_media', icon: Camera, label: t('goalCollectMedia', 'Collect photos & videos') },
    { id: 'live_wall', icon: MonitorPlay, label: t('goalLiveWall', 'Show a live wall on screen') },
    { id: 'capture_guests', icon: UserPlus, label: t('goalCaptureGuests', 'Capture guest details') },
    { id: 'live_polls', icon: Vote, label: t('goalLivePolls', 'Run live polls') },
    { id: 'testimonials', icon: MessageSquareQuote, label: t('goalTestimonials', 'Collect testimonials') },
    { id: 'social_posts', icon: Megaphone, label: t('goalSocialPosts', 'Generate social posts') },
    { id: 'follow_up', icon: Mail, label: t('goalFollowUp', 'Send follow-up emails') },
    { id: 'public_gallery', icon: Images, label: t('goalPublicGallery', 'Create a public gallery') },
    { id: 'sell_promote', icon: ShoppingBag, label: t('goalSellPromote', 'Sell or promote something') },
  ]
}

/** What can be on at an event, and what guests do with it. */
export function useFeatureWords(): Record<EventFeature, { label: string; description: string }> {
  const { t } = useTranslation('social')
  return {
    polls: {
      label: t('features.polls', 'Polls'),
      description: t('features.pollsDesc', 'Guests vote, and see the result at once'),
    },
    qa: {
      label: t('features.qa', 'Questions'),
      description: t('features.qaDesc', 'Guests ask, and you mark what is answered'),
    },
    recording: {
      label: t('features.recording', 'Recording'),
      description: t('features.recordingDesc', 'Record talks from the event’s page'),
    },
    photo_booth: {
      label: t('features.photoBooth', 'Photo booth'),
      description: t('features.photoBoothDesc', 'A photo after a countdown from three, on any device'),
    },
    photo_battles: {
      label: t('features.photoBattles', 'Which one?'),
      description: t('features.photoBattlesDesc', 'Guests choose between two photos'),
    },
    guestbook: {
      label: t('features.guestbook', 'Guestbook'),
      description: t('features.guestbookDesc', 'Guests leave a few words'),
    },
    leaderboard: {
      label: t('features.leaderboard', 'Most photos'),
      description: t('features.leaderboardDesc', 'Shows who has added most'),
    },
  }
}
