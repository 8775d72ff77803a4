/** What is said aloud in the English tests: sentences to read, questions to answer, subjects to talk about. */

export interface Talk {
  /** 6 is read aloud; 5, 8 and 9 are answered by key words; 10 is talked about */
  type: 5 | 6 | 8 | 9 | 10
  /**
   * Where it is heard, the name of its sound file is made from these very letters. Changing even a
   * comma asks for another file, which has to be spoken anew.
   */
  text: string
  /** Heard instead of read */
  heard?: true
  /**
   * Only the questions of types 5, 8 and 9 have them. In the list below there are three to a
   * question, and its first model answer contains them all letter for letter, "danger" as a part
   * of "dangerous". Keep that so when an answer is reworded.
   */
  keywords?: string[]
  /** Model answers; the first one also stands among the hints */
  answers?: string[]
  /**
   * In Chinese. For a sentence to read it is the translation; for the other types it outlines what
   * the answer should mention.
   */
  hint: string
}

/**
 * Leaves out key words and model answers, and is not marked as heard, so no sound is collected for
 * these sentences from this list.
 */
const read = (text: string, hint: string): Talk => ({ type: 6, text, hint })
/**
 * Whether a question is heard follows from its type alone: 5 gives true, while 8 and 9 give
 * undefined rather than false, since the field allows nothing but true. For a heard question the
 * first answer gets a sound as well, so the order of the answers matters: the fullest stands
 * first, a shorter one second.
 */
const answer = (type: 5 | 8 | 9, text: string, keywords: string[], answers: string[], hint: string): Talk => ({
  type,
  text,
  heard: type === 5 || undefined,
  keywords,
  answers,
  hint,
})
/**
 * The single model is wrapped in a list, so that whoever reads the answers finds the same shape
 * for each type that has them. It gets no sound, as the subject isn't marked as heard.
 */
const talk = (text: string, model: string, hint: string): Talk => ({ type: 10, text, answers: [model], hint })

/**
 * Not grouped by type: two sentences to read follow after the subjects at the end. Pick entries by
 * their type, not by a range of places. The four questions of type 5 bring eight texts to the
 * sounds, each question and its first answer.
 */
export const talks: Talk[] = [
  read('Safety first. Always wear your helmet and safety shoes on deck.', '安全第一，甲板上必须戴安全帽、穿安全鞋。'),
  read('The gangway must be kept clean and well lit.', '舷梯应保持清洁、照明良好。'),
  read('Report to the officer of the watch at once.', '立即向值班驾驶员报告。'),
  read('Keep a sharp lookout, by sight and by hearing.', '以视觉和听觉保持正规瞭望。'),
  read('The mooring lines are under heavy strain.', '缆绳受力很大。'),
  read('Close the watertight doors before leaving port.', '离港前关闭水密门。'),
  read('The lifeboat engine is tested every week.', '救生艇机每周试验一次。'),
  read('Please repeat your message slowly.', '请慢速重复你的信息。'),
  answer(
    5,
    'What will you do if you see a man fall overboard?',
    ['man overboard', 'lifebuoy', 'bridge'],
    [
      'I will shout man overboard, throw a lifebuoy, and report to the bridge.',
      'I shout man overboard and throw a lifebuoy.',
    ],
    '大声呼叫、抛投救生圈、报告驾驶台，并持续瞭望落水者。',
  ),
  answer(
    5,
    'What are your duties at the gangway?',
    ['gangway', 'visitors', 'record'],
    [
      'I keep the gangway safe, check all visitors, and record their names.',
      'I check the visitors and record their names.',
    ],
    '看守舷梯、查验来访人员证件并登记。',
  ),
  answer(
    5,
    'How do you take over the wheel?',
    ['course', 'repeat', 'steering'],
    [
      'I ask for the course, repeat it, and report that I have taken over the steering.',
      'I repeat the course and take over the steering.',
    ],
    '询问并复诵航向，报告已接舵。',
  ),
  answer(
    5,
    'What is the first thing to do when you find a fire?',
    ['alarm', 'location', 'fire'],
    ['I raise the alarm and report the location of the fire.', 'I raise the fire alarm.'],
    '首先报警并说明火灾位置。',
  ),
  answer(
    8,
    'Name three things that belong in a life raft.',
    ['water', 'flares', 'first aid kit'],
    ['There are water, flares and a first aid kit in a life raft.', 'Water, flares and a first aid kit.'],
    '饮用水、火焰信号、急救包等。',
  ),
  answer(
    8,
    'Why must you not enter a closed tank alone?',
    ['oxygen', 'gas', 'danger'],
    ['There may be too little oxygen or dangerous gas in the tank.', 'There may be dangerous gas.'],
    '可能缺氧或有有毒、可燃气体。',
  ),
  answer(
    8,
    'What does the officer check before the ship leaves the port?',
    ['steering gear', 'navigation lights', 'engine'],
    ['The officer checks the steering gear, the navigation lights and the engine.', 'He checks the steering gear.'],
    '试舵、试车、试航行灯等。',
  ),
  answer(
    9,
    'Tell the pilot about the draught and the speed of your ship.',
    ['draught', 'metres', 'knots'],
    ['My draught is nine metres, and my full speed is fourteen knots.', 'The draught is nine metres.'],
    '说明吃水（draught）与航速（knots）。',
  ),
  answer(
    9,
    'Ask Port Control for permission to enter the fairway.',
    ['permission', 'enter', 'fairway'],
    [
      'Port Control, this is Silver Star. I request permission to enter the fairway.',
      'Do I have permission to enter the fairway?',
    ],
    '先呼叫对方，再报本船船名，最后说明请求。',
  ),
  answer(
    9,
    'Order two tugs for tomorrow morning.',
    ['two tugs', 'tomorrow', 'morning'],
    ['I need two tugs tomorrow morning at eight.', 'Two tugs for tomorrow morning, please.'],
    '说明数量和时间。',
  ),
  talk(
    'Introduce yourself to the captain.',
    'Good morning, captain. My name is Chen Haibo. I come from Qingdao. I have worked at sea for three years.',
    '姓名、籍贯、海上资历、担任职务。',
  ),
  talk(
    'Describe a fire drill on your last ship.',
    'When the alarm rang, we went to the muster station. The fire party took the hoses, and the officer checked all names.',
    '警报、集合、分工、清点人数。',
  ),
  talk(
    'Talk about your work on deck on a normal day.',
    'In the morning I clean the deck and check the lines. In the afternoon I remove rust and paint. At night I keep the watch.',
    '清洁、检查缆绳、除锈油漆、值班。',
  ),
  talk(
    'Describe the weather of your last voyage.',
    'The first days were calm. Then a strong wind came from the north, and the ship rolled heavily. We lashed everything on deck.',
    '风向风力、海况、采取的措施。',
  ),
  read('Do not throw plastic into the sea.', '禁止向海中投弃塑料。'),
  read('All crew members are on board, and the ship is ready to sail.', '船员到齐，船舶准备就绪可以开航。'),
]
