/** All cards of a board are of one height, so that long columns know where each one stands. */
export const cardHeight = 96
export const cardGap = 8
export const cardPitch = cardHeight + cardGap
