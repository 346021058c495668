/** Where the AI provider answers, without the "/v1" that many write behind it: each request names it itself. */
export const aiAddress = (typed = ''): string => typed.trim().replace(/\/$/, '').replace(/\/v1$/, '')
