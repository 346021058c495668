/** What can stand on the button of an ad, in the words under which it is stored. */
export const adButtons = ['Learn More', 'Shop Now', 'Contact Us', 'Sign Up'] as const
