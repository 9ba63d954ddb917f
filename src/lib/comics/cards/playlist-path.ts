export const playlistPath = ({ _id }: { _id: string }) =>
	`/catalog/playlists/${encodeURIComponent(_id)}`;
