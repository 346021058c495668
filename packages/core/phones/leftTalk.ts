/** Under this name a page that goes keeps the telephone call of its person for the next one of the tab. */
export const leftTalkKey = 'zorvex:left-talk'
