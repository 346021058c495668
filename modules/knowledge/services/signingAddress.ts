/** Where documents made of wiki pages are sent to be signed. */
export const signingAddress = '/intelligence/wiki/signing'
