export default {
  'offline.bannerOfflineWithQueue_one': 'Du er uten nett – 1 endring venter',
  'offline.bannerOfflineWithQueue_other': 'Du er uten nett – {{count}} endringer venter',
  'offline.bannerOfflineNoQueue': 'Du er uten nett – endringer sendes senere',
  'offline.bannerSyncing_one': 'Sender 1 endring …',
  'offline.bannerSyncing_other': 'Sender {{count}} endringer …',
  'offline.bannerAllSynced': 'Alle endringer er sendt',
  'pendingSyncBadge.ariaLabel_one': '1 endring venter på å bli sendt',
  'pendingSyncBadge.ariaLabel_other': '{{count}} endringer venter på å bli sendt',
  'pendingSyncBadge.refused': '{{count}} avvist',
}
