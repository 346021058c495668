/** A value as conditions of the backend client take it, whatever signs it holds. */
export const quoted = (value: string): string => `"${value.replace(/["\\]/g, '\\$&')}"`
