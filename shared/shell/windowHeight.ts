/** The window without the notches and rounded corners of a phone, which the page document keeps clear. */
export const windowHeight = 'h-[calc(100dvh-var(--inset-top,0px)-var(--inset-bottom,0px))]'
