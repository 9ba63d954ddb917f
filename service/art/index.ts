export { cached } from './cache.ts';
export { drawCover } from './covers.ts';
export { drawEmblem } from './emblems.ts';
export { drawPage } from './pages.ts';
export { drawAvatar, drawBanner, drawCharacter, drawTile } from './portraits.ts';
export { drawSlide, isSlide } from './slides.ts';
export type { CoverKind, CoverSpec, DrawnPage, PageSpec, Picture } from './types.ts';
