/*
 * Keeps the chat page's path in one place, behind a call that opens it.
 */
import { openPage } from '@/platform/pageStack'

export const openMessages = () => openPage('/pages/chat/chat')
