/** A user as other records name them. */
export interface Author {
  name: string
  /** Empty where the user has no picture */
  headUrl?: string
  brief?: string
}

/** The `attentionflag` of somebody whom the user follows; 1 of those who can be followed. */
export const FOLLOWED = 2

/** A post, a bounty question among them. */
export interface Post extends Author {
  id: number
  userId: number
  creation: string
  /** The question, above the text of a bounty */
  title?: string
  content: string
  /** See `picturesOf` */
  imgs?: string | null
  type: string
  tag?: string
  /** Yuan */
  rewardFee?: number | string
  participation?: number | string
  status?: string
  replyCount: number
  likeCount: number
  likeFlag: 0 | 1
  /** 1: the user doesn't follow the author, 2: follows; else it can't be changed */
  attentionflag: 0 | 1 | 2
}

/** A comment on a post, an answer to a bounty question, or a reply to an answer. */
export interface Comment extends Author {
  id: number
  userId: number
  timelineId: number
  content: string
  creation: string
  replyCount: number
  likeFlag: 0 | 1
  replyLikeCount: number
  isBest?: number
  rewardFee?: number | string
}

/** One of the user's own comments, with the post that it stands under. */
export interface Interaction extends Omit<Comment, 'timelineId'> {
  titleContent?: string
  /** Absent once the post has gone */
  timelineId?: number
  timelineUserid?: number
}

export interface Answer extends Omit<Comment, 'creation'> {
  /** The back end fills one of the two */
  is_best?: number
  replyCreation: string
  title?: string
  timelineContent?: string
  timelineCreation?: string
}

export interface Profile extends Author {
  id: number
  attentionCount: number
  fansCount: number
  likeCount: number
  replyCount: number
  attentionflag?: 0 | 1 | 2
}

export interface UserRecord extends Author {
  id: number
  isAttention?: 0 | 1
}

export interface FoundUser extends UserRecord {
  userId: number
  flag: 0 | 1
}

export interface Notice extends Author {
  id?: number
  creation: string
  /** What was liked or commented on, and the comment */
  content: string
  content2?: string
  /** 1 a post, 2 a bounty question, 3 an answer */
  type: number
  /** Empty once the like or the comment has been withdrawn */
  timelineId?: number | ''
  timelineUserId?: number
  timelineReplyId?: number
}

export interface Recruit {
  id: number
  /** Who has published it */
  user?: number
  company_get?: { avator?: string; name?: string } | null
  user_nickname?: string
  user_tel?: string
  title?: string
  /** Addresses with commas between them */
  image?: string
  creation: string
}

export interface VideoRecord {
  id: number
  introduction: string
  picture?: string
  playCount?: number
  likeCount?: number
  linkUrl: string
  isLike?: 0 | 1
}
