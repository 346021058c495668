/** Where the browser keeps what somebody is writing, until it is saved or given up. */
export const draftKeys = { new: 'zorvex:short-post:new', own: 'zorvex:short-post:own' }
/** And what they answered before they had an account. */
export const answersKey = 'zorvex:first-post-answers'
