/** The person, the workdays, and the weekend a little narrower. */
export const columns = '176px repeat(5, minmax(0, 1fr)) repeat(2, minmax(0, .82fr))'
