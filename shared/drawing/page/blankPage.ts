import type { DesignPage } from './designPage'

export const blankPage = (size: { width: number; height: number }, name: string): DesignPage => ({
  id: crypto.randomUUID(),
  name,
  ...size,
  background: { id: crypto.randomUUID(), type: 'color', color: '#ffffff' },
  elements: [],
})
