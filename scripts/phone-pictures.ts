/**
 * Draws the app icons and splash screens of the Android and iOS projects.
 * Run `npx node scripts/phone-pictures.ts` after changing the app's icon or logo.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, extname } from 'node:path';
import sharp from 'sharp';

const ICON = readFileSync('scripts/pictures/app_icon.png.svg', 'utf8');
const MARK = readFileSync('static/favicon.svg', 'utf8');
const ANDROID = 'android/app/src/main/res';
const IOS = 'ios/App/App/Assets.xcassets';

async function draw(svg: string, size: number, file: string) {
	mkdirSync(dirname(file), { recursive: true });
	const picture = sharp(Buffer.from(svg), { density: (72 * size) / 96 }).resize(size, size);
	// Apple's store rejects icons with an alpha channel.
	if (svg === ICON) picture.removeAlpha();
	const format = extname(file).slice(1) as 'png' | 'webp';
	await picture.toFormat(format, { lossless: true }).toFile(file);
}

// Only the highest pixel density is drawn: phones scale the icons down for lower ones.
await draw(ICON, 1024, `${IOS}/AppIcon.appiconset/icon.png`);
await draw(MARK, 240, `${IOS}/Mark.imageset/mark.png`);
await draw(MARK, 320, `${ANDROID}/drawable-xxxhdpi/mark.webp`);
// Adaptive icon: Android draws the background itself and crops both layers to its icon shape.
await draw(ICON.replace(/<rect[^>]*>/, ''), 288, `${ANDROID}/drawable-xxxhdpi/icon.webp`);

/** Android draws notification icons in one colour, so the inner paths differ by opacity only. */
const shapes = [...MARK.matchAll(/<path d="([^"]+)" fill="([^"]+)"/g)].map(
	([, path, fill]) => `
    <path
        android:fillAlpha="${fill!.startsWith('url') ? 1 : 0.6}"
        android:fillColor="#FFFFFF"
        android:pathData="${path}" />`
);
writeFileSync(
	`${ANDROID}/drawable/notification_icon.xml`,
	`<?xml version="1.0" encoding="utf-8"?>
<!-- Written by scripts/phone-pictures.ts -->
<vector xmlns:android="http://schemas.android.com/apk/res/android"
    android:width="24dp"
    android:height="24dp"
    android:viewportWidth="96"
    android:viewportHeight="96">${shapes.join('')}
</vector>
`
);
