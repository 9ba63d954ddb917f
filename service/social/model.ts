/** What only the community's routes keep. */
export interface CommunityRecords {
	pushTokens: { userId: string; token: string; isActive: boolean }[];
	reports: { userId: string; entityId: string; message: string; createdAt: string }[];
}

export type Reaction = 'like' | 'love' | 'hate' | 'sad' | 'funny' | 'neutral';

export const reactionNames: readonly string[] = ['like', 'love', 'hate', 'sad', 'funny', 'neutral'];

/** The discussion that holds the threads of the general board. */
export const generalBoardId = 'general-board';
