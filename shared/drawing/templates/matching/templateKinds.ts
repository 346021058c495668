/** Kinds of designs, with the words by which people ask for them. */
export const templateKinds: { category: string; keywords: string[] }[] = [
  {
    category: 'social',
    keywords: [
      'instagram post',
      'facebook post',
      'linkedin post',
      'social media post',
      'social post',
      'post',
      'carousel',
      'instagram story',
      'story',
      'tweet',
      'reel cover',
      'innlegg',
      'historie',
      'sosiale medier',
    ],
  },
  { category: 'poster', keywords: ['poster', 'event poster', 'plakat', 'oppslag'] },
  { category: 'flyer', keywords: ['flyer', 'leaflet', 'handout', 'flygeblad', 'løpeseddel'] },
  { category: 'menu', keywords: ['menu', 'menu card', 'wine list', 'drinks list', 'meny', 'menykort', 'vinkart'] },
  { category: 'cards', keywords: ['business card', 'visiting card', 'visittkort'] },
  {
    category: 'invitation',
    keywords: ['invitation', 'invite', 'save the date', 'greeting card', 'thank you card', 'invitasjon', 'takkekort'],
  },
  {
    category: 'label',
    keywords: ['label', 'product label', 'price tag', 'badge', 'etikett', 'prislapp', 'navneskilt'],
  },
  { category: 'brochure', keywords: ['brochure', 'booklet', 'catalogue', 'catalog', 'brosjyre', 'katalog'] },
  {
    category: 'presentation',
    keywords: ['presentation', 'pitch deck', 'slide', 'slides', 'deck', 'presentasjon', 'lysbilde'],
  },
  {
    category: 'document',
    keywords: ['price list', 'letterhead', 'one pager', 'report', 'prisliste', 'brevhode', 'rapport'],
  },
  {
    category: 'banner',
    keywords: ['banner', 'web banner', 'cover photo', 'header image', 'billboard', 'reklameskilt'],
  },
  { category: 'certificate', keywords: ['certificate', 'diploma', 'gift card', 'voucher', 'diplom', 'gavekort'] },
]
