/** For the user of a file that lacks so many pictures; nothing for one that is whole. */
export const lateRemark = (count: number): string =>
  count === 0 ? '' : `${count === 1 ? 'A picture' : `${count} pictures`} took too long to draw and had to be left out.`;
