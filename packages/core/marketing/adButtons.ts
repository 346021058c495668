/** What can stand on the button of an ad, in the words under which it is stored. */
export const adButtons = ['Learn More', 'Shop Now', 'Contact Us', 'Sign Up'] as const

/** What a network puts on an ad for a button. LinkedIn has none to contact somebody. */
export const buttonAt = (platform: string, button: string): string =>
  platform === 'linkedin' && button === 'Contact Us' ? 'Learn More' : button
