/** TikTok has one short text. */
export const textAtTiktok = (headline = '', description = ''): string =>
  [headline, description].filter(Boolean).join('. ').slice(0, 100)

/** Google wants some text below the headline, and cuts it there. */
export const textAtGoogle = (headline = '', description = ''): string => (description || headline).slice(0, 90)
