/*
 * Lays out speech balloons and narrator's boxes, and draws them as SVG. `balloon` breaks the text
 * into rows, derives the shape's size from them, shrinks everything together if the room is too
 * small, and then places it in a corner. A balloon also gets a tail that points to the mouth. The
 * returned `area` is the space taken by the shape without its tail.
 */
import { times } from './dice.ts';
import { measure, write } from './letters.ts';
import { box, fill, svg } from './sheet.ts';

export interface Room {
	left: number;
	top: number;
	right: number;
	bottom: number;
}

const size = 13.5;
const leading = size * 1.16;

/** Breaks a text into lines of similar length, which fill an oval balloon best. */
function wrap(text: string, widest: number): string[] {
	const words = text.toUpperCase().split(/\s+/).filter(Boolean);
	const full = measure(words.join(' '), 'bold') * size;
	// Divides the text evenly over as few rows as it needs: 160 wide with at most 150 per row
	// gives 2 rows of about 80, not 150 and 10. The lower bound of 62 avoids columns of very short
	// rows.
	const aim = Math.max(full / Math.ceil(full / widest), Math.min(widest, 62));
	const rows: string[] = [];
	for (const word of words) {
		const last = rows.at(-1);
		// For the first word this contains the text "undefined", which the check of `last` keeps
		// out of the rows.
		const longer = `${last} ${word}`;
		// Rows may exceed the aim by 12%. A word that is longer than that isn't split but gets a
		// wider row of its own.
		if (last !== undefined && measure(longer, 'bold') * size <= aim * 1.12)
			rows[rows.length - 1] = longer;
		else rows.push(word);
	}
	return rows;
}

export interface Balloon {
	drawing: string;
	area: Room;
}

type Place = 'left' | 'right';

function outline(x: number, y: number, rx: number, ry: number, loud: boolean): string {
	if (loud) {
		const points = times(30, (index) => {
			const angle = (index / 30) * Math.PI * 2;
			// Dents at 1.02 of the radius alternate with spikes at 1.17, 1.27 and 1.22 in turn, so
			// that the star looks irregular without random values.
			const reach = index % 2 ? 1.02 : 1.17 + (index % 3) * 0.05;
			return svg`${x + Math.cos(angle) * rx * reach} ${y + Math.sin(angle) * ry * reach}`;
		});
		return `M${points.join('L')}Z`;
	}
	// About 0.55 would give an ellipse; 0.66 makes the sides fuller, which leaves more space for
	// the corners of the text.
	const kx = rx * 0.66;
	const ky = ry * 0.66;
	return svg`M${x - rx} ${y}C${x - rx} ${y - ky} ${x - kx} ${y - ry} ${x} ${y - ry}S${x + rx} ${y - ky} ${x + rx} ${y}S${x + kx} ${y + ry} ${x} ${y + ry}S${x - rx} ${y + ky} ${x - rx} ${y}Z`;
}

/**
 * Speech balloon in a corner of the area `room`, with a tail towards the speaker's mouth. Without
 * `mouth`, it is a narrator's box.
 */
export function balloon(
	text: string,
	room: Room,
	place: Place,
	low: boolean,
	mouth?: [x: number, y: number]
): Balloon {
	const width = room.right - room.left;
	const loud = text.endsWith('!') && mouth !== undefined;
	const rows = wrap(text, Math.min(150, width * (loud ? 0.54 : 0.62)));
	// Needs at least one row, because `Math.max` without values is -Infinity. The text therefore
	// has to contain a word.
	const wide = Math.max(...rows.map((row) => measure(row, 'bold') * size));
	const tall = rows.length * leading;
	// Extra space for the spikes of a loud balloon, which reach beyond `rx` and `ry`.
	const grow = loud ? 1.24 : 1;
	// An oval needs more margin than a box, or it would cut the corners of the text.
	const rx = mouth ? wide * 0.58 + 13 : wide / 2 + 9;
	const ry = mouth ? tall * 0.62 + 10 : tall / 2 + 7;
	// Shrinks the balloon in narrow panels, so that it isn't cut off.
	const scale = Math.min(1, width / (rx * 2 * grow), (room.bottom - room.top) / (ry * 2 * grow));
	const halfX = rx * grow * scale;
	const halfY = ry * grow * scale;
	const x = place === 'left' ? room.left + halfX : room.right - halfX;
	const y = low ? room.bottom - halfY : room.top + halfY;
	// Distances from the centre are scaled like the letters, so a shrunken balloon keeps its
	// proportions.
	const letters = rows
		.map((row, index) =>
			write(row, 'bold', size * scale, x, y + (index * leading - tall / 2 + leading * 0.77) * scale)
		)
		.join('');
	const area = { left: x - halfX, top: y - halfY, right: x + halfX, bottom: y + halfY };
	if (!mouth) {
		return {
			area,
			drawing:
				box(
					area.left,
					area.top,
					halfX * 2,
					halfY * 2,
					'#ffffff',
					'stroke="#0d0d0d" stroke-width="1.8"'
				) + fill(letters, '#0d0d0d')
		};
	}
	const away = Math.hypot(mouth[0] - x, mouth[1] - y) || 1;
	const [dx, dy] = [(mouth[0] - x) / away, (mouth[1] - y) / away];
	// Distance from the centre to the edge of the ellipse in the direction of the mouth. Straight
	// down, it's the scaled `ry`.
	const edge = 1 / Math.hypot(dx / (rx * scale), dy / (ry * scale));
	// The tail covers half the way from the edge to the mouth, but at least 8 and at most 24. With
	// the edge at 40 and the mouth at 60, its tip is at 50; with the mouth at 100, it's at 64.
	const reach = edge + Math.min(24, Math.max(8, (away - edge) * 0.5));
	// The tail starts inside the balloon, at 0.8 of the edge, so that the two shapes overlap.
	const tail = svg`M${x + dx * edge * 0.8 - dy * 7} ${y + dy * edge * 0.8 + dx * 7}Q${x + dx * edge * 1.02} ${y + dy * edge * 1.02} ${x + dx * reach} ${y + dy * reach}Q${x + dx * edge * 1.02 + dy * 4} ${y + dy * edge * 1.02 - dx * 4} ${x + dx * edge * 0.8 + dy * 7} ${y + dy * edge * 0.8 - dx * 7}Z`;
	const shape = outline(x, y, rx * scale, ry * scale, loud);
	const border = svg`stroke="#0d0d0d" stroke-width="${loud ? 4.4 : 3.4}" stroke-linejoin="round"`;
	// The order joins the shapes: both are drawn with a border, then both again without one, which
	// hides the lines where they overlap. This also covers the inner half of the border, so a
	// width of 3.4 shows as 1.7.
	return {
		area,
		drawing:
			fill(shape, '#ffffff', border) +
			fill(tail, '#ffffff', border) +
			fill(shape, '#ffffff') +
			fill(tail, '#ffffff') +
			fill(letters, '#0d0d0d')
	};
}
