import { expect, test } from 'vitest';
import { webFiles } from './web-files.ts';

const list = async (path: string) => {
	const { files } = await webFiles.readdir({ path });
	return files.map(({ name, type, size }) => `${type} ${name} ${size}`);
};

test('lists the files below a folder and deletes them with it', async () => {
	const data = new Blob(['12345']);
	for (const path of ['/a/1/2', '/a/1/10', '/a/10/1']) await webFiles.writeFile({ path, data });
	await webFiles.writeFile({ path: '/a/1.json', data: '{}' });
	expect(await list('/a')).toEqual(['directory 1 0', 'file 1.json 2', 'directory 10 0']);
	expect(await list('/a/1')).toEqual(['file 10 5', 'file 2 5']);

	await webFiles.rmdir({ path: '/a/1' });
	await webFiles.deleteFile({ path: '/a/1.json' });
	expect(await list('/a')).toEqual(['directory 10 0']);
	await expect(webFiles.readdir({ path: '/a/1' })).rejects.toThrow();
	await expect(webFiles.readFile({ path: '/a/1/2' })).rejects.toThrow();
	expect((await webFiles.readFile({ path: '/a/10/1' })).data).toEqual(data);
});
