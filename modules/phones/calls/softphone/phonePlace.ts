/** The end of the window that is free: beside a pinned chat and a mail that is being written. */
export const phonePlace = 'end-[calc(1rem+var(--shell-dock-w,0px)+var(--composer-w,0px))]'
export const widePhonePlace = 'md:end-[calc(1rem+var(--shell-dock-w,0px)+var(--composer-w,0px))]'
