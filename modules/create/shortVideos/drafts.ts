/** Where the browser keeps what somebody is writing, until it is saved or given up. */
export const draftKeys = { new: 'zorvex:short-post:new', own: 'zorvex:short-post:own' }
