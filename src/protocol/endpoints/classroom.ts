/*
 * Request rows for homework, live classes, course books and game book lists. Each row maps
 * positional arguments to the field names the server reads, and the shared mappers imported here
 * serve rows that differ only in path. Most rows send a form or a query; those that use asGiven
 * turn an object built by the caller into JSON without checking its keys. Values that go through
 * ifSet vanish when they are 0 or empty, while the others are sent even as 0. getDelQuestion has
 * its own marker instead: an examId left out defaults to -1, which becomes undefined and is not
 * sent.
 */
import { asGiven, byId, byRoom, byType, get, type Id, ifSet, paged, post, postJson } from './endpoint.ts';

/**
 * Optional filter shared by the game book lists. The class and favourite lists use it directly as
 * their params function, so its parameter order is also the argument order of those rows.
 * getStudentManual calls it and spreads the result before adding playerId, so a new key here
 * reaches that request too. With the arguments 20, undefined, 0 and 7, getStudentManual yields
 * size 20 and playerId 7, with date and type undefined and therefore not sent. Called with no
 * arguments, it leaves all its keys undefined and the query carries no filter.
 */
const bookFilter = (size?: number, date?: Id, type?: number) => ({
  size: ifSet(size),
  date: ifSet(date),
  type: ifSet(type),
});

/** Homework, live classes and course books. Sent to the teaching host. */
export const classroomEndpoints = {
  getHomeWorkMySchool: get('api/homework/mySchool'),
  /** `levalMax` is how the server spells it. */
  getFindKnowLedge: post(
    'api/homework/find_knowledge',
    (id: Id, older: Id | undefined, size: number, type: number, levalMax: number, levelMin: number) => ({
      id,
      older,
      size,
      type,
      levalMax,
      levelMin,
    }),
  ),
  getCreateHomeWork: post(
    'api/homework/create_homework',
    (name: string, endTime: Id, failCount: number, classIds: string, examIds: string, type: number) => ({
      name,
      endTime,
      failCount,
      classIds,
      examIds,
      type,
    }),
  ),
  updateHomework: post('api/homework/update_homework', (id: Id, type: number, comment: string, markJson: string) => ({
    id,
    type,
    comment,
    markJson,
  })),
  getFindHomeWorkClass: post('api/homework/find_homework_class', (classId: Id, page: number, size: number) => ({
    classId,
    page,
    size,
  })),
  getFindHomeWork: post('api/homework/find_homework', (classId: Id, homeworkId: Id) => ({ classId, homeworkId })),
  getFindHomeWorkStudent: post('api/homework/find_homework_student', (studentUid: Id, homeworkId: Id) => ({
    studentUid,
    homeworkId,
  })),
  getHomeWorkStudentCorrect: post('api/homework/correcting', (id: Id, studentUid: Id, homeworkId: Id) => ({
    id,
    studentUid,
    homeworkId,
  })),
  getHomeWorkMyTask: post('api/homework/my_task', (classId: Id, studentUid: Id, page: number, size: number) => ({
    classId,
    studentUid,
    page,
    size,
  })),
  getStudentMyHomeWork: post('api/homework/myhomework', (schoolId: Id, page: number, size: number) => ({
    page,
    size,
    schoolId,
  })),
  getStudentHomeWorkDetail: post('api/homework/homework_detail', (homeworkId: Id) => ({ homeworkId })),
  getStudentFindDetail: post('api/homework/find_detail', byId),
  getStudentHomeworkSubmit: post('api/homework/submit', (id: Id, submitJson: string) => ({ id, submitJson })),
  getStudentHomeworkComplete: post(
    'api/homework/submit_complete',
    (id: Id, overbook: Id, outcome: number, submit: Id) => ({ id, overbook, outcome, submit }),
  ),
  getStudentMyHomeWorkErr: get('api/homework/my_error', paged),
  getStudentHomeWorFindError: get('api/homework/find_error', (homeworkId: Id) => ({ homeworkId })),
  getStudentFindErrorExam: get('api/homework/find_error_exam', byId),
  getStudentHomeworkErrorRedo: get('api/homework/error/redo', byId),
  getFindQuestion: get('api/homework/find_question', (homeworkId: Id) => ({ homeworkId })),
  getDelQuestion: get('api/homework/del_question', (homeworkId: Id, state: number, examId: Id = -1) => ({
    homeworkId,
    state,
    examId: examId === -1 ? undefined : examId,
  })),

  // Live classes
  getOnLineClassList: get('api/onlineclass/online_class_list', (role: Id) => ({ role })),
  getClassList: post('api/onlineclass/class', byType),
  getEndClassList: postJson('api/onlineclass/end_class_list', asGiven),
  getOnlineclassTouristList: get('api/onlineclass/tourist/list', paged),
  createLiveClass: postJson('api/onlineclass/create_class', asGiven),
  getClassReconnect: get('api/onlineclass/class_recon'),
  setOnlineclassOpenTime: get('api/onlineclass/openTime', (roomId: Id, openTime: Id) => ({ roomId, openTime })),
  getDelClass: get('api/onlineclass/end_class_del', byRoom),
  getVideo: get('api/onlineclass/view_look_back', (roomId?: Id) => ({ roomId: ifSet(roomId) })),
  liveReplayBegin: get('api/live/replay/begin', (sid: Id) => ({ sid })),
  liveReplayEnd: get('api/live/replay/end', (currentWatchTime: number, pauseTime: number, sid: Id) => ({
    currentWatchTime,
    pauseTime,
    sid,
  })),
  getWhiteBoardRoomToken: get('api/live/room_token', (roomId: Id, role: Id) => ({ roomId, role })),
  getLiveClinetToken: get('api/live/getToken', (channelName: string, uid: Id) => ({ channelName, uid })),
  getClassPKList: post('api/onlineclass/student_list', byRoom),
  getStudentList: get('api/onlineclass/student_list_hd', byRoom),
  getStudentHandUpList: get('api/onlineclass/handup_list', byRoom),
  getSigns: post('api/signlog/signs_record', byRoom),
  getSignLogRegister: post('api/signlog/register', byId),
  getSignlogSigns: post('api/signlog/signs', byRoom),
  getOneAnswers: get('api/oneAnswer/find_answer', byRoom),
  getOneAnswerDetail: get('api/oneAnswer/answer_detail', (roomId: Id, count: number, cmd?: string) => ({
    roomId,
    count,
    cmd: ifSet(cmd),
  })),
  getMoreAnswers: get('api/oneAnswer/find_more_hand', byRoom),
  getMoreAnswersDetail: get('api/oneAnswer/more_hand_detail', (roomId: Id, count: number) => ({ roomId, count })),
  getVotelogRecord: post('api/votelog/record', (roomId: Id, type: number) => ({ roomId, type })),
  getRecordNumber: post('api/votelog/record_number', (roomId: Id, type: number) => ({ roomId, type })),
  getAskFindQuestion: get('api/ask/find_question', byRoom),
  getFightData: get('api/player/getGameRecord'),

  // Course books
  getCoursebookFind: post('api/coursebook/find', byType),
  getCoursebookFindBook: post('api/coursebook/find_book', byId),
  getCourseBookRoomChess: get('api/coursebook/room_chess', (roomId: Id, type?: number) => ({
    roomId,
    type: ifSet(type),
  })),
  getCoursebookSave: post('api/coursebook/save', (roomId: Id, title: string) => ({ roomId, title })),
  getCourseBookStartSave: post('api/coursebook/start_save', (roomId: Id, id: Id, status: number) => ({
    roomId,
    id,
    status,
  })),
  addCoursebook: post('api/coursebook/add', (gameId: Id, title: string) => ({ gameId, title })),
  getCourseAIbookSave: post(
    'api/coursebook/ai_save',
    (book: string, title: string, markJsonList: string, type: number) => ({ book, title, markJsonList, type }),
  ),
  setCoursebookEdit: post('api/coursebook/edit', (id: Id, type: number, title: string) => ({ id, title, type })),
  getCoursebookUploadBook: post('api/coursebook/upload_book', (title: string, book: string, type: number) => ({
    title,
    book,
    type,
  })),
  getCoursebookdownloadbook: post('api/coursebook/download_book', byId),
  getCoursebookDel: post('api/coursebook/del', byId),
  getStudentManual: get('api/chessbook/chessbookList', (size?: number, date?: Id, type?: number, playerId?: Id) => ({
    ...bookFilter(size, date, type),
    playerId: ifSet(playerId),
  })),
  getClassManual: get('api/chessbook/classGameBookList', bookFilter),
  getCollectManual: get('api/chessbook/favoriteBookList', bookFilter),
  getClassCollectManual: get('api/chessbook/classGamefavoriteBookList', bookFilter),
  getGameInfo: get('api/chessbook/getGameInfoByBookId', (gameId?: Id, type?: number) => ({
    gameId: ifSet(gameId),
    type: ifSet(type),
  })),
  getStudentBook: get('api/chessbook/studentBook', byRoom),
  getChessFolder: post(
    'api/famousChess/chess_folder',
    (chessType: number, schoolId: Id, state: number, type: number) => ({ chessType, schoolId, type, state }),
  ),
};
